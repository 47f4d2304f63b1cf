#pragma once
#include <memory>
#include <vector>

#include "engine/base/callback.h"

struct RewardData;

struct JubbleBoneRaceUpdatedEvent {};
struct UIShowEvilBoneInfoPopupEvent {};     // explains the rival, who guards the next bone
struct UIShowVudOdudaRewardsPopupEvent {};  // shows the reward for each bone
struct UIShowVudOdudaGonePopupEvent {       // offers to bring the pet back
    Callback<> OnSaidYes;
};

// After a cycle of the race, the player can buy up to three of the uncollected bones in a final offer.
struct FinalOfferReward {
    std::shared_ptr<const RewardData> Reward;
    int BoneNumber = 0;  // the bone's index on the reward track
};
struct FinalOfferRewards {
    int GemCost = 0;
    std::vector<FinalOfferReward> Rewards;
};
struct UIShowVudOdudaFinalOfferPopupEvent {
    std::vector<FinalOfferRewards> AllRewardOptions;  // up to three options: one, two or three bones
};

// These messages trigger sounds of the bone race.
struct PetWumbleActivatedAudioEvent {};
struct PetWumbleDeactivatedAudioEvent {};
struct JubbleBoneTimerPausedAudioEvent {};
struct JubbleBoneNewBoneFoundAudioEvent {};
struct JubbleBoneRaceCheckpointIncrementedAudioEvent {};
