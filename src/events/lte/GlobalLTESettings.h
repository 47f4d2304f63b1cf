#pragma once
#include "engine/data/content.h"

// A line of the calendar: when an event opens for early entry.
struct LTECalendarData {
    std::string startTime;  // "31/12/26 12:00", UTC
    std::string LTEID;
    int repeatEveryHours = 0;  // 0: only once
    bool takesTurns = false;   // the event comes again after all events that take turns have had HoursPerTurn each
    FIELDS(startTime, LTEID, repeatEveryHours, takesTurns)
};

// The settings that all limited-time events share.
struct GlobalLTESettings : AssetObject {
    bool AllowAutoReEnteringLTEs = false;     // a player who was in a running event goes on there after a restart
    float HoursBetweenSpecialReminders = 48;  // after so long without a visit, a special event's tab opens by itself
    float HoursToWinSomething = 3;            // with less time left, a special event's tab no longer opens by itself
    int HoursPerTurn = 96;
    std::vector<LTECalendarData> AllCalendarData;

    std::vector<LTECalendarData> Calendar() const;  // with repeatEveryHours worked out for events that take turns
};
