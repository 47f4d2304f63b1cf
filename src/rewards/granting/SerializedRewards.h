#pragma once
#include "core/save/data/SerializedRewardData.h"
#include "rewards/api/RewardData.h"

// Rewards as texts, for saves and gifts. Only workers, plain currency, chests, cards, items, Wumbles and Vize Dozid
// have such a form. Numbers are written the same on every device.

SerializedRewardData SerializeReward(const RewardData& reward);  // throws for another kind
// Null for another kind; throws when a value is missing or cannot be read.
std::shared_ptr<RewardData> DeserializeReward(const SerializedRewardData& serialized);
