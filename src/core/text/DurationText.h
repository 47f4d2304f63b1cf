#pragma once
#include <string>
#include <string_view>

#include "core/time/TimeSpan.h"
#include "core/util/Flags.h"
#include "engine/base/game.h"

// These functions format durations for players, such as "1d 5h 3m", with the units of their language. Functions whose
// names end in String are for testers.

ENUM(TimeFormatOptions, None = 0, SecondsOnlyIfBelow1Minute = 1, MinutesOnlyIfBelow1Hour = 2, HoursOnlyIfBelow1Day = 4,
     DaysOnlyIfBelow1Week = 8, WeeksOnlyIfBelow1Year = 16, CeilToSignificantValue = 31, LowPrecision = 32,
     NoSeconds = 64, ForceShowAllTimeSections = 128, SequentialNumbersOnly = 256, MostSignificantNumberOnly = 512,
     ZeroedSequentialNumbersAreOkay = 1024)
FLAGS(TimeFormatOptions)

// With `daysMax`, days are the largest unit.
std::string GetFormattedTimeFromSeconds(float seconds, TimeFormatOptions options = TimeFormatOptions::None,
                                        int maxNumberOfUnits = 4, bool roundUp = false, bool daysMax = false);
std::string GetFormattedTimeFromTicks(int64_t ticks, TimeFormatOptions options = TimeFormatOptions::None,
                                      int maxNumberOfUnits = 4, bool roundUp = false, bool daysMax = false);

// Returns the text that most countdowns show: "2d 5h", "1m 20s".
std::string CountdownText(double seconds);

// Translates the time units in a text from content, such as "1h x2", into the player's language.
std::string UnitsForPlayers(std::string text);

// Whether durations are shown with all units and without rounding, for testers.
inline PerGame<bool> ForceShowUnformattedTime = false;

std::string ToTimeString(TimeSpan duration, int hierarchyCount);  // with 2 units: "01d 05h", "05m 03s", "00m 07s"
std::string TimeToDynamicString(TimeSpan duration);               // " 2D  3H", "01h 05m", "05m 09s", "09s"
std::string TimeToDisplayString(TimeSpan duration);               // " 2D  3H", " 5: 7H"

int64_t ConvertTimeToSeconds(std::string_view text);  // parses "1d 2h 3m 4s"; any part can be missing
