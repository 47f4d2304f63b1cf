#include "core/save/data/PetClock.h"

#include <algorithm>
#include <utility>

#include "core/text/DurationText.h"

DateTime PetClock::End(DateTime now) const {
    return IsPaused() ? now + TimeSpan::FromSeconds(PauseSeconds) : PetExpireDateTime;
}

void PetClock::Restart(DateTime now, TimeSpan length) {
    const bool wasPaused = std::exchange(VudOdudaTimerPaused, false);
    PetExpireDateTime = now + length;
    if (wasPaused) Pause(now);
}

// Adds to the remaining time. If the time has already run out, the new time counts from now.
void PetClock::Gain(DateTime now, TimeSpan more) { Restart(now, std::max(End(now) - now, TimeSpan()) + more); }

void PetClock::Pause(DateTime now) {
    PauseSeconds = std::max(float((End(now) - now).TotalSeconds()), 0.f);
    PauseTime = CountdownText(PauseSeconds);
    VudOdudaTimerPaused = true;
}

void PetClock::GoOn(DateTime now) {
    PetExpireDateTime = End(now);
    VudOdudaTimerPaused = false;
}
