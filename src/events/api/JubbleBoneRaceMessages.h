#pragma once
#include <memory>
#include <vector>

#include "engine/base/callback.h"

struct RewardData;

struct JubbleBoneRaceUpdatedEvent {};
struct UIShowEvilBoneInfoPopupEvent {};     // explains the rival, who guards the next bone
struct UIShowVudOdudaRewardsPopupEvent {};  // shows what each bone of the race pays
struct UIShowVudOdudaGonePopupEvent {       // offers to bring the pet back
    Callback<> OnSaidYes;
};

// The final offer for bones that were left when a cycle ended. The player can buy one, two or three of them.
struct FinalOfferReward {
    std::shared_ptr<const RewardData> Reward;
    int BoneNumber = 0;  // the bone's place on the track, counted from 0
};
struct FinalOfferRewards {
    int GemCost = 0;
    std::vector<FinalOfferReward> Rewards;
};
struct UIShowVudOdudaFinalOfferPopupEvent {
    std::vector<FinalOfferRewards> AllRewardOptions;  // the smallest option comes first
};

// These messages play sounds of the bone race.
struct PetWumbleActivatedAudioEvent {};
struct PetWumbleDeactivatedAudioEvent {};
struct JubbleBoneTimerPausedAudioEvent {};
struct JubbleBoneNewBoneFoundAudioEvent {};
struct JubbleBoneRaceCheckpointIncrementedAudioEvent {};
