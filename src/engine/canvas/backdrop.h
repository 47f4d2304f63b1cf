#pragma once
#include <span>

#include "engine/math/math.h"

class RenderTarget;

// What is seen behind the canvases.
class Backdrop {
public:
    virtual const RenderTarget& unfinished() const = 0;  // its picture, which may lack something until `finish`
    virtual std::span<const Rect> changed() const = 0;   // where it is not as it was in the last frame
    // Draws what is missing, on its picture and on the screen, which shows the rest of it. Where the processor draws,
    // this may wait for its threads, so it comes as late as possible.
    virtual void finish(const RenderTarget& /*screen*/) {}

protected:
    ~Backdrop() = default;
};
