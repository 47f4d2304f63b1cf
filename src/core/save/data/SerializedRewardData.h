#pragma once
#include <map>

#include "engine/data/fields.h"

// A serialised reward: the name of its type, and its values by name.
struct SerializedRewardData {
    std::string RewardType;
    std::map<std::string, std::string> RewardData;
    FIELDS(RewardType, RewardData)
};
