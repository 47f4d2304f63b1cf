#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/util/OrderedMap.h"
#include "rewards/api/ChestParameters.h"

struct UIShowChestInfoPopupEvent : ChestParameters {};
struct UIShowAllChestProbabilitiesPopupEvent : ChestParameters {
    OrderedMap<CurrencyTypes, double> AdditionalCurrencies = {};  // what the player gets on top of the chest
};

struct UIShowClaimFreeChestPopupEvent {};
struct UIShowChestPurchasePopupEvent : ChestParameters {
    int GemCost = 0;
    bool IsFree = false;
};
