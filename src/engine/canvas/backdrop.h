#pragma once
#include <span>

#include "engine/math/math.h"

class RenderTarget;

// Draws what is seen behind the canvases, such as the world.
class Backdrop {
public:
    virtual std::span<const Rect> changed() const = 0;  // the areas where the backdrop differs from the last frame
    // Draws the backdrop on these areas of the screen, which include all changes of the backdrop that can be seen. This
    // may wait for threads that draw, so it is called as late as possible.
    virtual void show(std::span<const Rect> areas, const RenderTarget& screen) = 0;
    // Whether `show` draws only on the given areas. If it may draw beyond them, the areas also include changes that a
    // canvas hides.
    virtual bool keepsToAreas(const RenderTarget&) const { return true; }

protected:
    ~Backdrop() = default;
};
