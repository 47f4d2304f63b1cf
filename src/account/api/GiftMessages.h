#pragma once
#include "core/text/LocID.h"
#include "rewards/api/AllGiftedRewardData.h"
#include "rewards/api/RewardResultsList.h"

// A gift from the game's operators is the player's now, and wants to be seen.
struct GiftDeliveredEvent {
    LocID Message;
    RewardResultsList Rewards;  // to be presented
};
