#pragma once
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "core/types/EventTypes.h"

struct LTESettings;

// When an event can be played. Early entry is open from RollingEntryBeginTime to HardStart, the regular window from
// there to HardEnd. Once the player has started, the two rolling times are their own start and end.
struct LTETimes {
    DateTime HardStart, HardEnd;
    float EventDurationInSeconds = 0;
    DateTime RollingEntryBeginTime, RollingEntryEndTime;
};

struct LTECalendarEntry {
    std::string LTEID;  // empty for "no entry"
    LTETimes Times;
};

// The limited-time event that is running, or comes next. It can be asked at any time: until the save is handed out,
// and while events are locked by force, it says NoMoreEvents.
class ILTEService {
public:
    virtual std::string GetActiveLTEID() const = 0;  // of the event that the player has started; else empty
    virtual float GetLTETimeInSeconds() const = 0;   // until the state ends; 0 when no more events come
    virtual LTEStates LTEState() const = 0;
    virtual bool HasWonSomething() const = 0;  // in an event that is over
    virtual const std::vector<LTECalendarEntry>& OrderedCalendar() const = 0;
    // One entry of the calendar, not all of it: that of the player's own event, else the next.
    virtual LTECalendarEntry GetActiveLTECalendar() const = 0;
    virtual const LTESettings* GetLTESettings(std::string_view id) const = 0;  // logs an unknown one, and gives null
    virtual bool IsLTEInProgress() const = 0;                                  // also while its prize waits
    virtual int GetFlagAlreadyCollected() const = 0;                           // whose rewards are paid
    virtual int GetTotalFlagInCampaign() const = 0;

protected:
    ~ILTEService() = default;
};
