#include "engine/world/sharpness.h"

#include <algorithm>

#include "engine/platform/frame_pace.h"

static constexpr double mostOfFrame = 0.9;  // the rest is for the desktop that shows it
static constexpr int framesUntilFewer = 120, framesUntilAll = 1200;
static constexpr float widest = 1080;  // the world's picture on a screen of 16:9, or on an upright one
static constexpr int weightForAll = 1, weightForFewer = 9;  // of a frame that speaks against a change

float Sharpness::perPixel(int screenWidth, int screenHeight) const {
    const float width = std::min(float(screenWidth), float(screenHeight) * 16 / 9);
    return perPixel() * std::min(1.f, widest / width);
}

void Sharpness::hear(double seconds) {
    const double inTime = mostOfFrame / targetFrameRate;
    const bool speaksForChange = _isReduced ? seconds < inTime * reduced * reduced : seconds > inTime;
    _signs = speaksForChange ? _signs + 1 : std::max(0, _signs - (_isReduced ? weightForFewer : weightForAll));
    if (_signs < (_isReduced ? framesUntilAll : framesUntilFewer)) return;
    _isReduced = !_isReduced;
    _signs = 0;
}
