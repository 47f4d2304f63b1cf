#pragma once
#include <vector>

#include "engine/callback.h"

// Shows items that the player was given: so many of each variant.
struct UIShowConsumableGainedPopupEvent {
    std::vector<int> VariantIDs, Quantities;
    Callback<> OnComplete;
};
