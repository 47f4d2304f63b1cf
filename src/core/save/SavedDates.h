#pragma once

class DateTime;
struct SaveData;

// Brings the save's dates in line with the clock, which may be wrong now or have been wrong before. When the clock has
// gone back since the last moment of play, dates that lie ahead or still run move back with it: the player keeps all
// time that was left, nothing that has happened lies in the future, and nothing lasts longer than it can. When the
// clock comes forward again, so do the dates. A table in SavedDates.cpp says what each date is.
void FitToClock(SaveData& save, DateTime now, bool isEventPlayed = false);

// Lengthens the boosts when the clock was behind until now. The time that it has missed counts as time away, but the
// boosts keep what was left of them at the last moment of play.
void SpareBoosts(SaveData& save, DateTime now);
