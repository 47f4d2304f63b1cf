#pragma once

class DateTime;
struct SaveData;

// Puts right what was saved while the clock was ahead: what has happened does not lie in the future, and what is to end
// ends after its whole length at the latest. Each saved date says in SavedDates.cpp what it is.
void BringDatesBack(SaveData& save, DateTime now);
