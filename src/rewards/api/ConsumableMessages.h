#pragma once
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/error.h"

// Shows a popup with items that the player has received. `Quantities` has one entry for each of the `VariantIDs`.
struct UIShowConsumableGainedPopupEvent {
    UIShowConsumableGainedPopupEvent() = default;
    UIShowConsumableGainedPopupEvent(int variantId, int quantity, Callback<> onComplete = {})
        : VariantIDs{variantId}, Quantities{quantity}, OnComplete(onComplete) {}
    UIShowConsumableGainedPopupEvent(const std::vector<int>& variantIds, const std::vector<int>& quantities,
                                     Callback<> onComplete = {})
        : VariantIDs(variantIds), Quantities(quantities), OnComplete(onComplete) {
        if (variantIds.size() == quantities.size()) return;
        throw Error(
            "[UIShowConsumableGainedPopupEvent] Mismatched count on the supplied variant ids and related quantities. "
            "{} != {}",
            variantIds.size(), quantities.size());
    }

    std::vector<int> VariantIDs, Quantities;
    Callback<> OnComplete;
};
