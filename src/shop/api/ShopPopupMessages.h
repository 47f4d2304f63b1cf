#pragma once
#include <string>

#include "engine/math/math.h"

// These messages open the popup for a card that was tapped in the shop. The rewards fly to the HUD from
// SourceScreenPos.

struct UIShowElixirPurchasePopupEvent {
    std::string ElixirDataID;  // the name of the reward that the card sells
    Vec3 SourceScreenPos;
};
struct UIShowFreeGemPopupEvent {
    Vec3 SourceScreenPos;
};
