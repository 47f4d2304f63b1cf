#pragma once
#include <span>

#include "engine/math/math.h"

class RenderTarget;

// Draws what is seen behind the canvases, such as the world.
class Backdrop {
public:
    virtual std::span<const Rect> changed() const = 0;  // the areas that have changed since the previous frame
    // Draws the backdrop in these areas of the screen, which include all of its visible changes. This may wait for
    // rendering threads, so it is called as late as possible.
    virtual void show(std::span<const Rect> areas, const RenderTarget& screen) = 0;
    // Returns whether `show` draws only inside the given areas. If not, the areas passed to `show` also include changes
    // that are hidden behind a canvas.
    virtual bool keepsToAreas(const RenderTarget&) const { return true; }

protected:
    ~Backdrop() = default;
};
