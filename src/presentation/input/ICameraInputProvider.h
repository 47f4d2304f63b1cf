#pragma once
#include "engine/math/math.h"

class ICameraInputProvider {
public:
    virtual Ray GetTouchRay() const = 0;  // returns the ray from the world camera through the touch position
    virtual Ray GetTouchRay(Vec2 screenPosition) const = 0;

protected:
    ~ICameraInputProvider() = default;
};
