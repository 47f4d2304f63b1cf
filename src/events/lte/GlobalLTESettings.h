#pragma once
#include "engine/data/content.h"

// An entry in the event calendar: when an event opens for early entry.
struct LTECalendarData {
    std::string startTime;  // "31/12/26 12:00", UTC
    std::string LTEID;
    int repeatEveryHours = 0;  // 0: does not repeat, unless takesTurns is set
    bool takesTurns = false;   // whether the event rotates with others, each for HoursPerTurn
    FIELDS(startTime, LTEID, repeatEveryHours, takesTurns)
};

// The settings that all limited-time events share.
struct GlobalLTESettings : AssetObject {
    bool AllowAutoReEnteringLTEs = false;  // whether a restart returns the player to a running event
    // A special event's tab opens automatically after this many hours without a visit.
    float HoursBetweenSpecialReminders = 48;
    // If a running special event has fewer hours left than this, its tab does not open automatically.
    float HoursToWinSomething = 3;
    int HoursPerTurn = 96;
    std::vector<LTECalendarData> AllCalendarData;

    std::vector<LTECalendarData> Calendar() const;  // AllCalendarData, with repeatEveryHours set for events that rotate
};
