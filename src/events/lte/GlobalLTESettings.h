#pragma once
#include "engine/data/content.h"

// A line of the calendar: when an event opens for early entry.
struct LTECalendarData {
    std::string startTime;  // "31/12/26 12:00", UTC
    std::string LTEID;
    int repeatEveryHours = 0;  // 0: only once
    bool takesTurns = false;   // or again when all others that do so have had their HoursPerTurn
    FIELDS(startTime, LTEID, repeatEveryHours, takesTurns)
};

// For all limited-time events.
struct GlobalLTESettings : AssetObject {
    bool AllowAutoReEnteringLTEs = false;     // whoever played an event that still runs goes on there after a restart
    float HoursBetweenSpecialReminders = 48;  // which open the tab of an event that the player leaves alone
    float HoursToWinSomething = 3;            // with less left, nobody is called to an event
    int HoursPerTurn = 96;
    std::vector<LTECalendarData> AllCalendarData;

    std::vector<LTECalendarData> Calendar() const;  // each with the hours after which it comes again
};
