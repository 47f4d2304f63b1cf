#pragma once
#include "engine/math/math.h"

class ICameraInputProvider {
public:
    virtual Ray GetTouchRay() const = 0;  // returns the ray from the world's camera through the finger
    virtual Ray GetTouchRay(Vec2 screenPosition) const = 0;

protected:
    ~ICameraInputProvider() = default;
};
