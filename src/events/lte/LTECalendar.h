#pragma once
#include <vector>

#include "core/save/data/ActiveLTEData.h"
#include "core/time/RepeatingCalendar.h"
#include "events/api/ILTEService.h"

struct AccountData;
struct LTECalendarData;

// A calendar for testing, in which all events take turns. The durations are in minutes.
struct DebugCalendarData {
    static constexpr const char* PreferenceKey = "Debug_Calendar_";  // the preference that stores the calendar as JSON
    static constexpr int MostCycles = 1000;

    DateTime StartDate;
    int RollingEntryInMins = 0, initialStartDelayInMins = 0, lteDurationInMins = 0, lteIntervalInMins = 0;
    int LTECycles = 0;
    std::string StartingLTE;  // runs once before the cycles; may be empty
    FIELDS(StartDate, RollingEntryInMins, initialStartDelayInMins, lteDurationInMins, lteIntervalInMins, LTECycles,
           StartingLTE)
};

// Determines when each event is open, and which state it has for a player. Does not change the save.
class LTECalendar {
public:
    using Events = std::vector<LTESettings*>;

    LTECalendar() = default;
    // Repeating events only get a few entries, around `now`.
    LTECalendar(const std::vector<LTECalendarData>& lines, const Events& events, DateTime now);
    LTECalendar(const DebugCalendarData& request, const Events& events);

    const std::vector<LTECalendarEntry>& Entries() const { return _entries; }
    bool IsRunningOut(DateTime now) const { return !_unrolled.Covers(now); }  // if true, create a new calendar

    bool HasDates(std::string_view id) const;
    bool IsRunning(const ActiveLTEData& event, DateTime now) const;  // for an event that the player has started

    // Returns the entry of the player's event while that event is in the save. Otherwise, returns the event that is
    // open or comes next, or an empty entry if there is none.
    LTECalendarEntry CurrentEntry(const AccountData& account, DateTime now) const;
    LTEStates StateOf(const AccountData& account, DateTime now) const;  // for a player who has not started an event

private:
    std::vector<LTECalendarEntry> _entries;  // sorted by date
    UnrolledCalendar _unrolled;
};
