#pragma once
#include <string>

#include "engine/math/math.h"

// These messages open a popup when the player has tapped a card of the shop. The gains fly from SourceScreenPos.

struct UIShowElixirPurchasePopupEvent {
    std::string ElixirDataID;  // the name of the reward that the card sells
    Vec3 SourceScreenPos;
};
struct UIShowFreeGemPopupEvent {
    Vec3 SourceScreenPos;
};
