#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/GameStateTypes.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

struct PurchasableChestData {
    ChestTypes ChestType{};
    int GemCost = 0;
    bool TieToSystemUnlock = false;  // not offered until `SystemUnlockingType` is unlocked
    SystemUnlockingTypes SystemUnlockingType{};
    FIELDS(ChestType, GemCost, TieToSystemUnlock, SystemUnlockingType)
};

// The chests that the shop sells for gems, in display order.
struct PurchasableChestSettings : AssetObject, IDynamicConfig {
    std::vector<PurchasableChestData> AllPuchasableChests;
};
