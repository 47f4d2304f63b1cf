#pragma once
#include <memory>

#include "rewards/api/ChestRewardContents.h"

// The player has received the contents of a chest.
struct GrantChestAnalyticEvent {
    std::shared_ptr<const ChestRewardContents> ChestRewardContentsArgs;
    bool ForceMainCampaign = false;
};
