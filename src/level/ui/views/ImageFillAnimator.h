#pragma once
#include "engine/animation/tween.h"

class Image;

// Moves the fill of an image to an amount that may change in each frame.
class ImageFillAnimator {
public:
    void JumpTo(Image& image, float amount);
    void SlideTo(Image& image, float amount);  // Takes a tenth of a second at most.

private:
    Motion _sliding;
    float _target = 0;
};
