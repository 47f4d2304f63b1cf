#pragma once
#include "core/save/data/VariantSet.h"
#include "core/types/CurrencyTypes.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/widgets/AddressableImage.h"

struct ConsumableSettingsData;
struct StoreRewardData;

// Shows something that gems buy, both on its card in the shop and on its popup.
struct StoreGoodsDisplay {
    Ref<UILocLabelTextMesh> Name, Amount, Cost;
    Ref<AddressableImage> Icon;
    FIELDS(Name, Amount, Cost, Icon)

    void Show(const StoreRewardData& elixir) const;
    void Show(const ConsumableSettingsData& items) const;
};

LocStruct AmountText(double amount);                            // "1,200"
LocStruct CurrencyText(CurrencyTypes currency, double amount);  // the currency's icon, then "1,200"
VariantSet ScaledItemsOf(const ConsumableSettingsData& entry);  // the items that this player gets for the price
