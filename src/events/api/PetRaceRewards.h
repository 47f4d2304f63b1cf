#pragma once
#include "rewards/api/RewardResults.h"

// Steps of the reward screen that tell how the bone race goes on.

struct RewardPetRaceGateCleared : RewardOfKind<RewardTypes::PetRaceGateCleared> {};
struct PetRaceGateClearedRewardResults : RewardResults {
    int OldGates = 0, NewGates = 0, TotalGates = 0;
};

struct RewardPetRaceBoneUncovered : RewardOfKind<RewardTypes::PetRaceBoneUncovered> {};
enum class PetRaceNews { NewBone, AllBonesFound, PetAwake };  // PetAwake: gates or gems have woken the pet
struct PetRaceBoneUncoveredResults : RewardResults {
    std::string NewPetTimer;
    PetRaceNews News{};
};

struct RewardPetRaaceBone : RewardOfKind<RewardTypes::PetRaceBoneRewarded> {};
struct PetRaceBoneRewardedResults : RewardResults {
    bool ShowBoneReward = false;
    int BoneCounter = 0;
};
