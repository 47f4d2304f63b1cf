#pragma once
#include <array>
#include <cstddef>

// Decides with how many pixels the software renderer draws the world. Each step down leaves three quarters of the
// pixels in each direction. The interface always has all of its pixels.
//
// It begins with what suits most machines, and then adapts to how long frames take. As players may see a change, the
// next one comes a minute later at the earliest. After frames that came late, the world gets more pixels only if its
// frames are sure to be in time.
class DynamicResolution {
public:
    DynamicResolution() = default;
    explicit DynamicResolution(int cores) : _isReduced(cores <= 2), _isSlow(_isReduced) {}

    // Returns how many pixels the world has for each pixel of the screen, in each direction. When the screen's size has
    // changed, earlier frame times no longer count.
    float perPixel(int screenWidth, int screenHeight);
    void hear(double seconds);  // reports how long a frame with the world took, without the time that it waited

private:
    void change(int steps);

    int _width = 0, _height = 0;
    int _usual = 0, _steps = 0;       // steps down: those that suit most machines, and the present ones
    bool _isReduced = false;          // whether the world has fewer pixels than usual
    bool _isSlow = false;             // whether the machine has few cores, or frames came late
    std::array<double, 90> _times{};  // the times of frames that are judged together
    size_t _heard = 0;
    int _periods = 0;  // how many times `_times` has been full on this screen
    int _framesUntilChange = 0;
};
