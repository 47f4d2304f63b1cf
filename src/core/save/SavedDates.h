#pragma once

class DateTime;
struct SaveData;

// Brings the save's dates in line with the clock, which may be wrong now or have been wrong before. When it has gone
// back since the last moment of play, the dates go with it: what the player had left stays, what has happened does not
// lie in the future, and what is to end ends after its whole length at the latest. When the clock comes forward again,
// so do the dates. Each of them says in SavedDates.cpp what it is.
void FitToClock(SaveData& save, DateTime now, bool isEventPlayed = false);

// The clock was behind until now. The time that it has missed counts as time away, but takes nothing of what was left
// of the boosts at the last moment of play.
void SpareBoosts(SaveData& save, DateTime now);
