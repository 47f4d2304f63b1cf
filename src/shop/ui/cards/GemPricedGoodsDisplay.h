#pragma once
#include "core/save/data/VariantSet.h"
#include "core/types/CurrencyTypes.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/widgets/AddressableImage.h"

struct ConsumableSettingsData;
struct GemPricedReward;

// Shows goods that cost gems, on their shop card and in their purchase popup.
struct GemPricedGoodsDisplay {
    Ref<UILocLabelTextMesh> Name, Amount, Cost;
    Ref<AddressableImage> Icon;
    FIELDS(Name, Amount, Cost, Icon)

    void Show(const GemPricedReward& elixir) const;
    void Show(const ConsumableSettingsData& items) const;
};

LocStruct AmountText(double amount);                            // "1,200"
LocStruct CurrencyText(CurrencyTypes currency, double amount);  // the currency's icon, then "1,200"
// Returns the items that the player gets, scaled for their A/B test group.
VariantSet ScaledItemsOf(const ConsumableSettingsData& entry);
