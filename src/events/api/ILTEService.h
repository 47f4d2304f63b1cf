#pragma once
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "core/types/EventTypes.h"

struct LTESettings;

// The times at which an event can be played. Early entry is open from RollingEntryBeginTime to HardStart, regular entry
// from HardStart to HardEnd. Once the player has started the event, the rolling times are that player's own start and
// end.
struct LTETimes {
    DateTime HardStart, HardEnd;
    float EventDurationInSeconds = 0;
    DateTime RollingEntryBeginTime, RollingEntryEndTime;
};

struct LTECalendarEntry {
    std::string LTEID;  // empty if there is no entry
    LTETimes Times;
};

// Provides the state, times and progress of the current or next limited-time event. LTEState is NoMoreEvents until the
// level has loaded the save, and while events are force-locked (see SystemUnlockingService).
class ILTEService {
public:
    virtual std::string GetActiveLTEID() const = 0;  // the event that the player has started, or empty
    // Returns the seconds until the current state ends. Returns 0 if there is no event, and a negative number once the
    // player's event is over.
    virtual float GetLTETimeInSeconds() const = 0;
    virtual LTEStates LTEState() const = 0;
    virtual bool HasWonSomething() const = 0;  // whether the player has won something in an event that has ended
    virtual const std::vector<LTECalendarEntry>& OrderedCalendar() const = 0;
    // Returns the entry of the event that the player has started, if any. Otherwise, returns the event that is open or
    // comes next, or an empty entry if there is none.
    virtual LTECalendarEntry GetActiveLTECalendar() const = 0;
    // Returns null for an unknown id, and for every id while events are force-locked.
    virtual const LTESettings* GetLTESettings(std::string_view id) const = 0;
    virtual bool IsLTEInProgress() const = 0;         // also true after the event, while a prize may be unclaimed
    virtual int GetFlagAlreadyCollected() const = 0;  // the number of flags whose rewards have been granted
    virtual int GetTotalFlagInCampaign() const = 0;

protected:
    ~ILTEService() = default;
};
