#pragma once
#include <array>
#include <cstddef>

// Chooses the resolution at which the software renderer draws the world, based on the screen's size and on how long
// frames take. Each step down multiplies the width and height by 0.75. The interface keeps its full resolution.
//
// Players may notice a change, so changes are at least a minute apart while the screen's size stays the same. On a slow
// machine, the resolution rises only if frames are certain to stay on time.
class DynamicResolution {
public:
    DynamicResolution() = default;
    explicit DynamicResolution(int cores) : _isReduced(cores <= 2), _isSlow(_isReduced) {}

    // Returns the world's resolution as a fraction of the screen's width and height. A new screen size discards earlier
    // frame times.
    float perPixel(int screenWidth, int screenHeight);
    void hear(double seconds);  // reports the duration of a frame that drew the world, excluding waiting time

private:
    void change(int steps);

    int _width = 0, _height = 0;
    int _usual = 0, _steps = 0;       // steps down from full resolution: the default, and the current number
    bool _isReduced = false;          // whether the resolution is below the default
    bool _isSlow = false;             // whether the machine has few cores, or frames came late
    std::array<double, 90> _times{};  // the frame times of the current period, in seconds
    size_t _heard = 0;
    int _periods = 0;  // completed periods at this screen size
    int _framesUntilChange = 0;
};
