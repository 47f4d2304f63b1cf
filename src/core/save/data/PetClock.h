#pragma once
#include "core/time/DateTime.h"
#include "engine/data/fields.h"

// How long the pet is lent for. The time runs towards its end, stands still from a level's last obstacle to the next
// level, and gains hours in both.
struct PetClock {
    DateTime PetExpireDateTime;  // while the time runs
    bool VudOdudaTimerPaused = false;
    float PauseSeconds = 0;  // what was left when it stopped
    std::string PauseTime;   // the same, as players read it
    FIELDS("B", PetExpireDateTime, "H", VudOdudaTimerPaused, "K", PauseTime, "P", PauseSeconds)

    bool IsPaused() const { return VudOdudaTimerPaused; }
    bool HasRunOut(DateTime now) const { return !IsPaused() && PetExpireDateTime <= now; }
    DateTime End(DateTime now) const;  // a paused one moves along with now

    void Restart(DateTime now, TimeSpan length);  // also of a paused one, which stays so
    void Gain(DateTime now, TimeSpan more);
    void Pause(DateTime now);
    void GoOn(DateTime now);
};
