#pragma once
#include "core/save/data/SerializedRewardData.h"
#include "core/types/RewardTypes.h"

// A chest that is the player's already, but whose contents they have yet to see.
struct UnseenChestData {
    ChestTypes ChestType{};
    std::vector<SerializedRewardData> Contents;
    FIELDS("A", ChestType, "B", Contents)
};
