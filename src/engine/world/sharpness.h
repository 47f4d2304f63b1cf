#pragma once

// With how many pixels the world is drawn where the processor draws: fewer than a large screen has, and fewer still
// when most frames come late. The interface keeps all of its own.
//
// Whoever looks closely sees the change. So it takes some seconds of late frames, and it is undone only when all pixels
// would surely be in time: a frame with more of them takes longer by no more than their share.
class Sharpness {
public:
    // Pixels for one of the screen's, in each direction.
    float perPixel() const { return _isReduced ? reduced : 1; }
    float perPixel(int screenWidth, int screenHeight) const;  // where the screen may be large
    void hear(double seconds);  // what a frame has taken in which the world was drawn, without waiting for its turn

private:
    static constexpr float reduced = 0.75f;

    bool _isReduced = false;
    int _signs = 0;  // frames that speak for a change, less those against it
};
