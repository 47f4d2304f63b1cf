#pragma once
#include <map>

#include "engine/data/fields.h"

// A reward that is kept for later or comes from outside: the name of its kind, and its values by name.
struct SerializedRewardData {
    std::string RewardType;
    std::map<std::string, std::string> RewardData;
    FIELDS(RewardType, RewardData)
};
