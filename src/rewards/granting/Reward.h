#pragma once
#include "engine/data/content.h"
#include "rewards/api/RewardData.h"

// A reward in a file of its own, for settings that name it or share it.
struct Reward : AssetObject {
    struct RewardHolder RewardHolder;
};

// Returns whether there is no reward, or one without contents. Operators may take either away.
bool PaysNothing(const Asset<Reward>& reward);

// A reward that mini-games scale by themselves.
struct MiniGameRewardBase : Reward {};
