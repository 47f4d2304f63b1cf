#pragma once
#include "core/save/data/Record.h"
#include "core/save/data/SerializedRewardData.h"
#include "core/types/RewardTypes.h"

// A reward that the player already owns, but has not seen yet.
struct UnseenRewardData {
    ChestTypes ChestType{};  // 0 for a reward without a chest
    std::vector<SerializedRewardData> Contents;
    FIELDS("A", ChestType, "B", Contents)
};
struct UnseenRewardsSaveData {
    Records<UnseenRewardData> Rewards;
    FIELDS("A", Rewards)
};
