#pragma once
#include "core/text/LocID.h"
#include "rewards/api/AllGiftedRewardData.h"
#include "rewards/api/RewardResultsList.h"

// Opens the popup for a gift from the game's operators. Its rewards have already been granted.
struct GiftDeliveredEvent {
    LocID Message;
    RewardResultsList Rewards;  // the rewards to show after the message
};
