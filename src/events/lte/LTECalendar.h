#pragma once
#include <vector>

#include "core/save/data/ActiveLTEData.h"
#include "core/time/RepeatingCalendar.h"
#include "events/api/ILTEService.h"

struct AccountData;
struct LTECalendarData;

// A calendar for testers. All events take turns, and each lasts for some minutes.
struct DebugCalendarData {
    static constexpr const char* PreferenceKey = "Debug_Calendar_";  // the preference that holds the calendar as JSON
    static constexpr int MostCycles = 1000;

    DateTime StartDate;
    int RollingEntryInMins = 0, initialStartDelayInMins = 0, lteDurationInMins = 0, lteIntervalInMins = 0;
    int LTECycles = 0;
    std::string StartingLTE;  // comes once before the cycles; may be empty
    FIELDS(StartDate, RollingEntryInMins, initialStartDelayInMins, lteDurationInMins, lteIntervalInMins, LTECycles,
           StartingLTE)
};

// Tells when each event is open, and in which state a player finds it. It does not change the save.
class LTECalendar {
public:
    using Events = std::vector<LTESettings*>;

    LTECalendar() = default;
    // Lines that repeat get entries only for some time around `now`.
    LTECalendar(const std::vector<LTECalendarData>& lines, const Events& events, DateTime now);
    LTECalendar(const DebugCalendarData& request, const Events& events);

    const std::vector<LTECalendarEntry>& Entries() const { return _entries; }
    bool IsRunningOut(DateTime now) const { return !_unrolled.Covers(now); }  // if true, the calendar must be made anew

    bool HasDates(std::string_view id) const;
    bool IsRunning(const ActiveLTEData& event, DateTime now) const;  // for an event that the player has started

    // Returns the entry of the event that the player has started, as long as there is a record of it; else the entry
    // that is open or comes next.
    LTECalendarEntry CurrentEntry(const AccountData& account, DateTime now) const;
    LTEStates StateOf(const AccountData& account, DateTime now) const;  // for a player who has started no event

private:
    std::vector<LTECalendarEntry> _entries;  // sorted by date
    UnrolledCalendar _unrolled;
};
