#pragma once
#include "core/save/data/VariantSet.h"
#include "core/types/CurrencyTypes.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/widgets/AddressableImage.h"

struct ConsumableSettingsData;
struct GemPricedReward;

// Shows something that gems buy, both on its card in the shop and on its popup.
struct GemPricedGoodsDisplay {
    Ref<UILocLabelTextMesh> Name, Amount, Cost;
    Ref<AddressableImage> Icon;
    FIELDS(Name, Amount, Cost, Icon)

    void Show(const GemPricedReward& elixir) const;
    void Show(const ConsumableSettingsData& items) const;
};

LocStruct AmountText(double amount);                            // "1,200"
LocStruct CurrencyText(CurrencyTypes currency, double amount);  // the currency's icon, then "1,200"
VariantSet ScaledItemsOf(const ConsumableSettingsData& entry);  // the items that this player gets for the price
