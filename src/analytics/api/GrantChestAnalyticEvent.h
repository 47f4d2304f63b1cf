#pragma once
#include <memory>

#include "rewards/api/ChestRewardContents.h"

// The player was given what a chest held.
struct GrantChestAnalyticEvent {
    std::shared_ptr<const ChestRewardContents> ChestRewardContentsArgs;
    bool ForceMainCampaign = false;
};
