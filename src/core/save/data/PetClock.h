#pragma once
#include "core/time/DateTime.h"
#include "engine/data/fields.h"

// Measures how long the player still has the pet. The time runs out by the clock, but pauses from a level's last gate
// to the next level. Hours can be added while it runs and while it is paused.
struct PetClock {
    DateTime PetExpireDateTime;  // when the time runs out, unless it is paused
    bool VudOdudaTimerPaused = false;
    float PauseSeconds = 0;  // the seconds that were left when the time was paused
    std::string PauseTime;   // PauseSeconds as a text for players
    FIELDS("B", PetExpireDateTime, "H", VudOdudaTimerPaused, "K", PauseTime, "P", PauseSeconds)

    bool IsPaused() const { return VudOdudaTimerPaused; }
    bool HasRunOut(DateTime now) const { return !IsPaused() && PetExpireDateTime <= now; }
    DateTime End(DateTime now) const;  // a paused clock's end moves along with `now`

    void Restart(DateTime now, TimeSpan length);  // a paused clock stays paused
    void Gain(DateTime now, TimeSpan more);
    void Pause(DateTime now);
    void GoOn(DateTime now);
};
