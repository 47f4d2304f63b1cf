#pragma once
#include <span>

#include "engine/math/math.h"

class RenderTarget;

// What is seen behind the canvases.
class Backdrop {
public:
    virtual std::span<const Rect> changed() const = 0;  // where it is not as it was in the last frame
    // Appears on these areas of the screen, which include all that has changed and can be seen. Where the processor
    // draws, this may wait for its threads, so it comes as late as possible.
    virtual void show(std::span<const Rect> areas, const RenderTarget& screen) = 0;
    // Whether `show` leaves the rest of this screen as it is. Else the areas include what cannot be seen, too.
    virtual bool keepsToAreas(const RenderTarget&) const { return true; }

protected:
    ~Backdrop() = default;
};
