#pragma once
#include "engine/data/content.h"
#include "rewards/api/RewardData.h"

// A reward in its own content file, so that several settings can refer to it.
struct Reward : AssetObject {
    struct RewardHolder RewardHolder;
};

// Returns whether the reward or its contents are missing. Operators can remove either remotely.
bool PaysNothing(const Asset<Reward>& reward);

// A reward in a mini-game. Its amount scales with the current level.
struct MiniGameRewardBase : Reward {};
