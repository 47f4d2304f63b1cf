#pragma once
#include <string>

#include "engine/base/callback.h"

struct RewardWheelUpdatedEvent {};  // the stored spins have changed, or a reward has been forced
struct UIShowRewardWheelPopupEvent {};
struct RewardWheelStartedEvent {};
struct WheelTickEvent {};
struct RewardWheelEndedEvent {};  // sent twice when the wheel stops, and once if its popup is closed earlier

// Presents a worker that stands in the level already.
struct UIShowWheelWumbleRewardPopupEvent {
    int WumbleLevelIndex = 0;
    Callback<> OnFinished;
};

// Lets testers choose the slot, by the name of its reward's file, and the level of won workers.
struct DebugRewardWheelEvent {
    std::string SelectedRewardId;
    bool OverrideReward = false, SelectedRewardWorker = false;
    int OverrideRewardWorker = 0;
};
