#pragma once
#include "engine/data/content.h"
#include "engine/physics/layers.h"

struct InputSettings : AssetObject {
    LayerMask InputTouchableLayers;  // the layers in which touchable things are looked for
    // The level rolls on when the finger is lifted after a scroll: how fast at most, and how quickly it slows down.
    float MaxScrollInertia = 5, InertiaDampening = 2;
    float SwipeSampleDistance = 0.25f;  // the distance between two places of a swipe that are searched, in world units
};
