#pragma once
#include "rewards/api/RewardResults.h"

// Steps of the reward screen that tell how the bone race goes on.

struct RewardPetRaceGateCleared : RewardOfKind<RewardTypes::PetRaceGateCleared> {};
struct PetRaceGateClearedRewardResults : RewardResults {
    int OldGates = 0, NewGates = 0, TotalGates = 0;
};

struct RewardPetRaceBoneUncovered : RewardOfKind<RewardTypes::PetRaceBoneUncovered> {};
struct PetRaceBoneUncoveredResults : RewardResults {
    std::string NewPetTimer;
    bool IsPetAwake = false;  // gates or gems have woken it, and no bone was won
};

struct RewardPetRaaceBone : RewardOfKind<RewardTypes::PetRaceBoneRewarded> {};
struct PetRaceBoneRewardedResults : RewardResults {
    bool ShowBoneReward = false;
    int BoneCounter = 0;
};
