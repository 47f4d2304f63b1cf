#pragma once
#include <string>

#include "engine/base/callback.h"

struct RewardWheelUpdatedEvent {};  // the stored spins may have changed, or the tutorial has forced a prize
struct UIShowRewardWheelPopupEvent {};
struct RewardWheelStartedEvent {};
struct WheelTickEvent {};
struct RewardWheelEndedEvent {};  // sent twice when the wheel stops, but once if the popup is closed during the spin

// Shows a worker that the player has won on the wheel. The worker has already been granted.
struct UIShowWheelWumbleRewardPopupEvent {
    int WumbleLevelIndex = 0;
    Callback<> OnFinished;
};

// Debug overrides for the wheel: the reward to win, given by the name of its file, and the level index of won workers.
struct DebugRewardWheelEvent {
    std::string SelectedRewardId;
    bool OverrideReward = false, SelectedRewardWorker = false;
    int OverrideRewardWorker = 0;
};
