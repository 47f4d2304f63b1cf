#pragma once
#include <string>
#include <vector>

#include "engine/base/result.h"
#include "engine/input/pointer.h"

// Replays touches and keystrokes from a script with one action per line. Each line begins with the time in seconds
// since the start. Positions range from (0, 0) at the lower left of the interface to (1080, 1920) at the upper right.
//
//     # This is a comment. A drag takes half a second.
//     0.5 tap 540 960
//     1   press 540 960
//     1.2 move 600 960
//     1.5 release
//     2   drag 540 960 540 300
//     3   key Escape
//     4   type Truffle Town
class TouchScript {
public:
    // Parses a script. `name` is the file name in error messages: "taps.txt:3: …".
    static Result<TouchScript> read(std::string_view name, std::string_view text);

    // Sends all actions up to this time to the Pointer.
    void play(double time);

private:
    enum class Kind { Press, Move, Release, Key, Type };
    struct Step {
        double time;
        Kind kind;
        Vec2 point;
        Key key;
        std::string text;
    };
    std::string readLine(std::string_view line);
    void add(double time, Kind kind, Vec2 point = {}, Key key = {}, std::string_view text = "");

    std::vector<Step> _steps;  // sorted by time
    size_t _next = 0;
};
