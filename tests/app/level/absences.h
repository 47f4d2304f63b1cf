#pragma once
#include "core/time/TimeSpan.h"
#include "support/driver.h"

// Ways to be away from a level, and to stay.
struct Absence {
    const char* name;
    void (*pass)(Driver& game, TimeSpan length);
};
inline constexpr Absence Absences[] = {
    {"closed", [](Driver& game, TimeSpan length) { game.restart(length); }},
    {"killed", [](Driver& game, TimeSpan length) { game.kill(), game.start(length); }},
    {"minimised", [](Driver& game, TimeSpan length) { game.pause(length); }},
    {"asleep", [](Driver& game, TimeSpan length) { game.sleep(length); }},
};

// After twelve hours all workers sleep. Then only gold is earned, for which long frames are exact enough.
inline void watch(Driver& game, TimeSpan length) {
    const TimeSpan busy = std::min(length, TimeSpan::FromHours(12));
    game.frameSeconds = 0.5;
    game.wait(busy.TotalSeconds());
    game.frameSeconds = 60;
    game.wait((length - busy).TotalSeconds());
    game.frameSeconds = 0.05;
}
