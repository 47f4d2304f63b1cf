#pragma once
#include "core/save/data/Record.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/types/RewardTypes.h"

// What is the player's already, but what they have yet to see.
struct UnseenRewardData {
    ChestTypes ChestType{};  // none: a reward without a chest
    std::vector<SerializedRewardData> Contents;
    FIELDS("A", ChestType, "B", Contents)
};
struct UnseenRewardsSaveData {
    Records<UnseenRewardData> Rewards;
    FIELDS("A", Rewards)
};
