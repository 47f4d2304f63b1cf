#pragma once
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "core/types/EventTypes.h"

struct LTESettings;

// When an event can be played. Early entry is open from RollingEntryBeginTime to HardStart, the regular window from
// there to HardEnd. Once the player has started the event, the rolling times are the player's own start and end.
struct LTETimes {
    DateTime HardStart, HardEnd;
    float EventDurationInSeconds = 0;
    DateTime RollingEntryBeginTime, RollingEntryEndTime;
};

struct LTECalendarEntry {
    std::string LTEID;  // empty for "no entry"
    LTETimes Times;
};

// Tells about the limited-time event that is running or comes next. LTEState is NoMoreEvents until the level has loaded
// the save, and while events are locked by force.
class ILTEService {
public:
    virtual std::string GetActiveLTEID() const = 0;  // the id of the event that the player has started, or empty
    // Returns the time until the state ends. It is negative in the state Claim, and 0 when no more events come.
    virtual float GetLTETimeInSeconds() const = 0;
    virtual LTEStates LTEState() const = 0;
    virtual bool HasWonSomething() const = 0;  // whether the player has won something in an event that is over
    virtual const std::vector<LTECalendarEntry>& OrderedCalendar() const = 0;
    // Returns one entry of the calendar: that of the event which the player has started, else the one that is open or
    // comes next.
    virtual LTECalendarEntry GetActiveLTECalendar() const = 0;
    // Returns null for an unknown id.
    virtual const LTESettings* GetLTESettings(std::string_view id) const = 0;
    virtual bool IsLTEInProgress() const = 0;         // true also while the event's prize waits
    virtual int GetFlagAlreadyCollected() const = 0;  // how many flags have paid their rewards
    virtual int GetTotalFlagInCampaign() const = 0;

protected:
    ~ILTEService() = default;
};
