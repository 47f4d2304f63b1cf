#pragma once
#include "core/text/LocID.h"
#include "rewards/api/AllGiftedRewardData.h"
#include "rewards/api/RewardResultsList.h"

// A gift from the game's operators has been granted and saved. A popup presents it.
struct GiftDeliveredEvent {
    LocID Message;
    RewardResultsList Rewards;  // the granted rewards, which the popup presents
};
