#pragma once
#include <array>
#include <cstddef>

// With how many pixels the world is drawn where the processor draws. In each step down it has three quarters as many in
// each direction; the interface keeps all of its own.
//
// It begins with what suits most machines, and goes by how long frames take. Whoever looks closely sees a change: so
// there is no second one within a minute, and after frames that came late, more pixels must be sure to be in time.
class Sharpness {
public:
    Sharpness() = default;
    explicit Sharpness(int processors) : _isReduced(processors <= 2), _isSlow(_isReduced) {}

    // Pixels for one of the screen's, in each direction. A screen of another size begins anew.
    float perPixel(int screenWidth, int screenHeight);
    void hear(double seconds);  // what a frame has taken in which the world was drawn, without waiting for its turn

private:
    void change(int steps);

    int _width = 0, _height = 0;
    int _usual = 0, _steps = 0;       // down from all pixels; the first suits most machines
    bool _isReduced = false;          // below the usual
    bool _isSlow = false;             // it has few processors, or frames came late
    std::array<double, 90> _times{};  // of frames that are judged together
    size_t _heard = 0;
    int _periods = 0;  // in which so many came, on this screen
    int _framesUntilChange = 0;
};
