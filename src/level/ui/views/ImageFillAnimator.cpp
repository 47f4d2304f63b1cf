#include "level/ui/views/ImageFillAnimator.h"

#include <cmath>

#include "engine/canvas/image.h"

void ImageFillAnimator::JumpTo(Image& image, float amount) {
    _sliding.stop();
    image.setAmount(amount);
}

void ImageFillAnimator::SlideTo(Image& image, float amount) {
    constexpr float unseenStep = 0.004f;  // barely visible, so not worth redrawing the canvas
    constexpr float smoothStep = 0.03f;   // smaller changes look smooth without a tween
    _target = amount;
    const float from = image.amount(), step = std::abs(amount - from);
    if (_sliding.running() || step < unseenStep) return;
    if (step < smoothStep) return image.setAmount(amount);
    _sliding = tween(image, {0.1}, 0.f, 1.f,
                     [this, shown = &image, from](float share) { shown->setAmount(lerp(from, _target, share)); });
}
