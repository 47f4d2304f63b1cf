#pragma once

class DateTime;
struct SaveData;

// Adjusts the save's dates to the clock. If the clock has gone back since the last moment of play, dates in the future
// and those of whatever is still running move back with it, so that the player loses no time. If the clock moves
// forward again, so do these dates. A table in SavedDates.cpp describes each date.
void FitToClock(SaveData& save, DateTime now, bool isEventPlayed = false);

// Extends the active boosts by the time since the last moment of play. Call this after correcting a clock that was
// behind, so that the jump does not use up any boosts.
void SpareBoosts(SaveData& save, DateTime now);
