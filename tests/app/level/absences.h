#pragma once
#include "core/time/TimeSpan.h"
#include "support/driver.h"

// The ways in which a player can be away from a level.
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

// Keeps the game open for this long. After twelve hours, all workers are asleep and only the income continues. Long
// frames are accurate enough for that.
inline void watch(Driver& game, TimeSpan length) {
    const TimeSpan busy = std::min(length, TimeSpan::FromHours(12));
    game.frameSeconds = 0.5;
    game.wait(busy.TotalSeconds());
    game.frameSeconds = 60;
    game.wait((length - busy).TotalSeconds());
    game.frameSeconds = 0.05;
}
