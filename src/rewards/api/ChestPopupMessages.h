#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/util/OrderedMap.h"
#include "rewards/api/ChestToOpen.h"

struct UIShowChestInfoPopupEvent : ChestToOpen {};
struct UIShowAllChestProbabilitiesPopupEvent : ChestToOpen {
    OrderedMap<CurrencyTypes, double> AdditionalCurrencies = {};  // given in addition to the chest
};

struct UIShowClaimFreeChestPopupEvent {};
struct UIShowChestPurchasePopupEvent : ChestToOpen {
    int GemCost = 0;
    bool IsFree = false;
};
