#pragma once
#include <string>

#include "engine/math/math.h"

// A card of the shop was tapped. What is gained flies from its place on the screen.

struct UIShowElixirPurchasePopupEvent {
    std::string ElixirDataID;  // the name of its reward
    Vec3 SourceScreenPos;
};
struct UIShowFreeGemPopupEvent {
    Vec3 SourceScreenPos;
};
