#pragma once
#include <string>
#include <vector>

#include "engine/math.h"
#include "engine/result.h"

// Touches and keys to be replayed, from a text with one action a line. Each begins with its time in seconds since the
// start; places are canvas units from the lower left corner, (0, 0) to (1080, 1920).
//
//     # Lines like this one are for people. A drag takes half a second.
//     0.5 tap 540 960
//     1   press 540 960
//     1.2 move 600 960
//     1.5 release
//     2   drag 540 960 540 300
//     3   key Escape
//     4   type Truffle Town
struct TouchStep {
    enum class Kind { Press, Move, Release, Key, Type };
    double time;
    Kind kind;
    Vec2 point;
    std::string text;
};

// The steps in the order of their times. `name` stands before what is wrong: "taps.txt:3: …".
Result<std::vector<TouchStep>> readTouchScript(std::string_view name, std::string_view text);
