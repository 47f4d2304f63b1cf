#include "engine/world/dynamic_resolution.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/frame_pace.h"

static constexpr float step = 0.75f;
// The approximate default width of the world's picture on larger screens, in pixels. Screens wider than 16:9 get more.
static constexpr float usualWidth = 1080;
static constexpr double mostOfFrame = 0.9;  // the fraction of a frame's time for the game; the desktop needs the rest
// The maximum frame time in seconds at a resolution above the default. If frames take longer, the resolution drops back
// to the default.
static constexpr double slowest = 1. / 50;
// A step up multiplies the number of pixels by `mostGrowth`. The frame time usually grows by a factor of `growth`
// (measured), and by `mostGrowth` at worst.
static constexpr double growth = 1.28;
static constexpr double mostGrowth = 1 / (step * step);
static constexpr int framesBetweenChanges = 60 * 60;
// Frames take longer at first, while impostors are still being created. So for this many periods of 90 frames, the
// resolution rises only if it can go straight to 100 %.
static constexpr int periodsUntilSettled = 8;

float DynamicResolution::perPixel(int screenWidth, int screenHeight) {
    if (_width != screenWidth || _height != screenHeight) {
        _width = screenWidth;
        _height = screenHeight;
        const float width = std::min(float(screenWidth), float(screenHeight) * 16 / 9);
        _usual = std::max(0, int(std::lround(std::log(usualWidth / width) / std::log(step))));
        change(_usual + _isReduced);
        _framesUntilChange = 0;
        _periods = 0;
    }
    return std::pow(step, float(_steps));
}

void DynamicResolution::change(int steps) {
    _steps = steps;
    _isReduced = steps > _usual;
    _heard = 0;
    _framesUntilChange = framesBetweenChanges;
}

void DynamicResolution::hear(double seconds) {
    if (_framesUntilChange > 0) --_framesUntilChange;
    _times[_heard++] = seconds;
    if (_heard < _times.size()) return;
    _heard = 0;
    ++_periods;
    if (_framesUntilChange > 0) return;

    const auto middle = _times.begin() + _times.size() / 2;
    std::ranges::nth_element(_times, middle);
    const double inTime = mostOfFrame / targetFrameRate;
    const bool isFine = _steps < _usual;
    if (*middle > (isFine ? slowest : inTime)) {
        _isSlow = true;
        if (!_isReduced) change(isFine ? _usual : _usual + 1);
        return;
    }
    const bool isSettled = _periods > periodsUntilSettled;
    for (int steps = 0; steps < (isSettled ? _steps : std::min(_steps, 1)); ++steps)
        if (*middle * std::pow(_isSlow ? mostGrowth : growth, _steps - steps) < inTime) return change(steps);
}
