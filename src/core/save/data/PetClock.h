#pragma once
#include "core/time/DateTime.h"
#include "engine/data/fields.h"

// The countdown until the pet leaves. It is paused from a level's last gate until the next level. Time can be added
// while it is running or paused.
struct PetClock {
    DateTime PetExpireDateTime;  // when the time runs out, unless it is paused
    bool VudOdudaTimerPaused = false;
    float PauseSeconds = 0;  // seconds left when the countdown was paused
    std::string PauseTime;   // PauseSeconds, formatted for display
    FIELDS("B", PetExpireDateTime, "H", VudOdudaTimerPaused, "K", PauseTime, "P", PauseSeconds)

    bool IsPaused() const { return VudOdudaTimerPaused; }
    bool HasRunOut(DateTime now) const { return !IsPaused() && PetExpireDateTime <= now; }
    DateTime End(DateTime now) const;  // a paused clock's end moves along with `now`

    void Restart(DateTime now, TimeSpan length);  // a paused clock stays paused
    void Gain(DateTime now, TimeSpan more);
    void Pause(DateTime now);
    void GoOn(DateTime now);
};
