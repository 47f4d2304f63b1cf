#pragma once
#include <string>

#include "core/types/CurrencyTypes.h"
#include "core/types/RewardTypes.h"
#include "core/util/OrderedMap.h"
#include "engine/data/content.h"

// A chest as it would be rolled at some stage.
struct ChestOnShow {
    ChestTypes ChestType{};
    Asset<struct ChestRewardOverrideSettings> FixedContents;  // in place of a roll
    bool ForceMainGame = false;
    int ProgressionLevel = 0;
    std::string ConfigID;  // empty: the campaign that is being played
};

struct UIShowChestInfoPopupEvent : ChestOnShow {};
struct UIShowAllChestProbabilitiesPopupEvent : ChestOnShow {
    OrderedMap<CurrencyTypes, double> AdditionalCurrencies;  // that come with it
};

struct UIShowClaimFreeChestPopupEvent {};
struct UIShowChestPurchasePopupEvent {
    ChestTypes ChestType{};
    int GemCost = 0;
    Asset<struct ChestRewardOverrideSettings> FixedContents;
    bool IsFree = false;
};
