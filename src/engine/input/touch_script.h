#pragma once
#include <string>
#include <vector>

#include "engine/base/result.h"
#include "engine/input/pointer.h"

// Touches and keys that are replayed from a text with one action a line. Each begins with its time in seconds since
// the start; places are canvas units from the lower left corner, (0, 0) to (1080, 1920).
//
//     # Lines like this one are for people. A drag takes half a second.
//     0.5 tap 540 960
//     1   press 540 960
//     1.2 move 600 960
//     1.5 release
//     2   drag 540 960 540 300
//     3   key Escape
//     4   type Truffle Town
class TouchScript {
public:
    // Reads the actions. `name` begins the message about a mistake in the text: "taps.txt:3: …".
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

    std::vector<Step> _steps;  // in the order of their times
    size_t _next = 0;
};
