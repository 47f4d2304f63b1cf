#pragma once
#include "engine/animation/tween.h"

class Image;

// Animates an image's fill amount towards a target that may change every frame.
class ImageFillAnimator {
public:
    void JumpTo(Image& image, float amount);
    void SlideTo(Image& image, float amount);  // Takes at most 0.1 seconds.

private:
    Motion _sliding;
    float _target = 0;
};
