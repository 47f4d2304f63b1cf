#pragma once
#include "engine/data/content.h"
#include "engine/physics/layers.h"

struct InputSettings : AssetObject {
    LayerMask InputTouchableLayers;  // where touchable things are looked for
    // What remains of a scroll when the finger is lifted: at most how much, and which share of it is lost in a second.
    float MaxScrollInertia = 5, InertiaDampening = 2;
    float SwipeSampleDistance = 0.25f;  // of two places on a swipe's way, in units of the world
};
