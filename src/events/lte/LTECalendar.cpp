#include "events/lte/LTECalendar.h"

#include <algorithm>

#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/text/DateText.h"
#include "engine/base/log.h"
#include "events/api/LTESettings.h"
#include "events/lte/GlobalLTESettings.h"

static LTETimes SlotFrom(DateTime opening, TimeSpan earlyEntry, TimeSpan duration) {
    return {.HardStart = opening + earlyEntry,
            .HardEnd = opening + earlyEntry + duration,
            .EventDurationInSeconds = float(duration.TotalSeconds()),
            .RollingEntryBeginTime = opening,
            .RollingEntryEndTime = opening + duration};
}

static std::optional<size_t> FindEventCalled(std::string_view id, const LTECalendar::Events& events) {
    const auto event = std::ranges::find(events, id, &LTESettings::LTEID);
    if (event != events.end()) return event - events.begin();
    std::string known;
    for (const LTESettings* each : events) known += (known.empty() ? "" : ",") + each->LTEID;
    logError("Failed to find LTE in lte list {}\nList LTEs:{}", id, known);
    return std::nullopt;
}

LTECalendar::LTECalendar(const std::vector<LTECalendarData>& lines, const Events& events, DateTime now) {
    std::vector<CalendarEntry> openings;  // their Index is an index into `events`
    for (const LTECalendarData& line : lines) {
        const std::optional<size_t> event = FindEventCalled(line.LTEID, events);
        DateTime start;
        if (event && TryConvertDateTime(line.startTime, start))
            openings.push_back({*event, start, line.repeatEveryHours});
    }
    _unrolled = UnrollCalendar(openings, now);
    for (const CalendarEntry& opening : _unrolled.Dates) {
        const LTESettings& event = *events[opening.Index];
        _entries.push_back({event.LTEID, SlotFrom(opening.Start, TimeSpan::FromHours(event.RollingStartInHours),
                                                  TimeSpan::FromHours(event.DurationInHours))});
    }
}

LTECalendar::LTECalendar(const DebugCalendarData& request, const Events& events) {
    const auto minutes = [](int count, int least) { return TimeSpan::FromMinutes(std::max(count, least)); };
    const auto slotFrom = [&](DateTime opening) {
        return SlotFrom(opening, minutes(request.RollingEntryInMins, 0), minutes(request.lteDurationInMins, 1));
    };
    LTETimes slot = slotFrom(request.StartDate + TimeSpan::FromMinutes(request.initialStartDelayInMins));
    if (!request.StartingLTE.empty() && FindEventCalled(request.StartingLTE, events))
        _entries.push_back({request.StartingLTE, slot});
    for (int cycle = 0; cycle < std::min(request.LTECycles, DebugCalendarData::MostCycles); ++cycle) {
        for (const LTESettings* event : events) {
            slot = slotFrom(slot.HardEnd + minutes(request.lteIntervalInMins, 0));
            _entries.push_back({event->LTEID, slot});
        }
    }
}

bool LTECalendar::HasDates(std::string_view id) const {
    return std::ranges::find(_entries, id, &LTECalendarEntry::LTEID) != _entries.end();
}

// An event keeps the dates from when the player started it, even if the calendar has changed since. If it was started
// while the clock was far ahead, it may not have begun yet.
bool LTECalendar::IsRunning(const ActiveLTEData& event, DateTime now) const {
    return HasDates(event.LTEID) && event.HasBegun(now) && now < event.EndDate;
}

static LTECalendarEntry OwnEntry(const ActiveLTEData& record, const RollingLTEStartData* early) {
    const TimeSpan earlyEntry = early ? early->HardStartDate - record.StartDate : TimeSpan();
    return {record.LTEID, SlotFrom(record.StartDate, earlyEntry, record.EndDate - record.StartDate)};
}

LTECalendarEntry LTECalendar::CurrentEntry(const AccountData& account, DateTime now) const {
    const RollingLTEStartData* early = account.RollingStartData.get();
    if (account.ActiveLTEData) return OwnEntry(*account.ActiveLTEData, early);
    // Find the entry of the event that the player most recently entered early or claimed. Its times may have changed
    // since. If the clock was ahead back then, there may be no such entry.
    const auto played = std::ranges::find_if(_entries, [early](const LTECalendarEntry& entry) {
        return early && entry.LTEID == early->LTEID && entry.Times.RollingEntryBeginTime <= early->RollingStartDate &&
               early->RollingStartDate < entry.Times.HardEnd;
    });
    for (const LTECalendarEntry& entry : _entries) {
        const bool wasPlayed = played != _entries.end() && entry.Times.HardStart <= played->Times.HardStart;
        if (now < entry.Times.HardEnd && !wasPlayed) return entry;
    }
    return {};
}

LTEStates LTECalendar::StateOf(const AccountData& account, DateTime now) const {
    const auto [id, times] = CurrentEntry(account, now);
    if (id.empty()) return LTEStates::NoMoreEvents;
    if (now < times.RollingEntryBeginTime) return LTEStates::Preview;
    if (times.RollingEntryBeginTime < now && now < times.HardStart) return LTEStates::RollingStart;
    if (times.HardStart < now && now < times.HardEnd) return LTEStates::CanStart;
    return LTEStates::Active;
}
