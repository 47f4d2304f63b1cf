#include "engine/platform/frame_pace.h"

#include <SDL_timer.h>

#include <algorithm>
#include <ctime>

static constexpr double longestFrame = 1.0 / 3;  // after a longer one the game goes on later, not in one leap
static constexpr double longestGap = 2;

double secondsSinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

void FramePace::restart() { _last = _due = secondsSinceBoot(); }

double FramePace::nextFrame() {
    _due += 1.0 / targetFrameRate;
    const double wait = _due - secondsSinceBoot();
    if (wait > 0.001) {
        SDL_Delay(Uint32(wait * 1000));
    } else {
        _due = secondsSinceBoot();  // the display sets the pace, or the machine is too slow to make up for it
    }
    const double before = _last;
    _last = secondsSinceBoot();
    _stoodStill = _last - before > longestGap;
    return std::min(_last - before, longestFrame);
}
