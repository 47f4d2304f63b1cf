#pragma once

class DateTime;
struct SaveData;

// Brings the save's dates in line with the clock. If the clock has gone back since the last moment of play, the dates
// of all that still runs or lies ahead move back with it, so that the player loses no time. If the clock comes forward
// again, so do these dates. A table in SavedDates.cpp says what each date is.
void FitToClock(SaveData& save, DateTime now, bool isEventPlayed = false);

// Lengthens the running boosts by the time since the last moment of play. Call this after a clock that was behind has
// been put right, so that the leap costs the player no boost.
void SpareBoosts(SaveData& save, DateTime now);
