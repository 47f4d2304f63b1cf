#include "engine/platform/frame_pace.h"

#include <SDL_timer.h>

#include <algorithm>

static constexpr double longestFrame = 1.0 / 3;  // after a longer one the game goes on later, not in one leap

static double now() { return double(SDL_GetPerformanceCounter()) / double(SDL_GetPerformanceFrequency()); }

void FramePace::restart() { _last = _due = now(); }

double FramePace::nextFrame() {
    _due += 1.0 / 60;
    const double wait = _due - now();
    if (wait > 0.001) {
        SDL_Delay(Uint32(wait * 1000));
    } else {
        _due = now();  // the display sets the pace, or the machine is too slow to make up for it
    }
    const double before = _last;
    _last = now();
    return std::min(_last - before, longestFrame);
}
