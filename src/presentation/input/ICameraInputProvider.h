#pragma once
#include "engine/math/math.h"

class ICameraInputProvider {
public:
    virtual Ray GetTouchRay() const = 0;  // from the world's camera through the finger

protected:
    ~ICameraInputProvider() = default;
};
