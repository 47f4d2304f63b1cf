#pragma once
#include "engine/data/content.h"
#include "engine/physics/layers.h"

struct InputSettings : AssetObject {
    LayerMask InputTouchableLayers;  // the physics layers of touchable objects
    // Inertia of the scroll after the finger is lifted: its maximum speed, and how quickly it slows down.
    float MaxScrollInertia = 5, InertiaDampening = 2;
    float SwipeSampleDistance = 0.25f;  // distance between the sample points of a swipe, in world units
};
