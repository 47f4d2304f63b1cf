#pragma once
#include <string>

#include "engine/math/math.h"

// The player has tapped a card of the shop. What the player gains flies from SourceScreenPos.

struct UIShowElixirPurchasePopupEvent {
    std::string ElixirDataID;  // the name of the reward that the card sells
    Vec3 SourceScreenPos;
};
struct UIShowFreeGemPopupEvent {
    Vec3 SourceScreenPos;
};
