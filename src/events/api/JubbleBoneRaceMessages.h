#pragma once
#include <memory>
#include <vector>

#include "engine/base/callback.h"

struct RewardData;

struct JubbleBoneRaceUpdatedEvent {};
struct UIShowEvilBoneInfoPopupEvent {};     // explains the race
struct UIShowVudOdudaRewardsPopupEvent {};  // shows its track
struct UIShowVudOdudaGonePopupEvent {       // offers to bring the pet back
    Callback<> OnSaidYes;
};

// A cycle has ended with bones left: the next one, two or three of them are for sale.
struct FinalOfferReward {
    std::shared_ptr<const RewardData> Reward;
    int BoneNumber = 0;  // its place on the track, from 0
};
struct FinalOfferRewards {
    int GemCost = 0;
    std::vector<FinalOfferReward> Rewards;
};
struct UIShowVudOdudaFinalOfferPopupEvent {
    std::vector<FinalOfferRewards> AllRewardOptions;  // the smallest first
};

// What is heard of the bone race.
struct PetWumbleActivatedAudioEvent {};
struct PetWumbleDeactivatedAudioEvent {};
struct JubbleBoneTimerPausedAudioEvent {};
struct JubbleBoneNewBoneFoundAudioEvent {};
struct JubbleBoneRaceCheckpointIncrementedAudioEvent {};
