#pragma once
#include "rewards/api/RewardResults.h"

// These steps of the reward screen show the progress of the bone race.

struct RewardPetRaceGateCleared : RewardOfKind<RewardTypes::PetRaceGateCleared> {};
struct PetRaceGateClearedRewardResults : RewardResults {
    int OldGates = 0, NewGates = 0, TotalGates = 0;
};

struct RewardPetRaceBoneUncovered : RewardOfKind<RewardTypes::PetRaceBoneUncovered> {};
// PetAwake: the player has woken the pet by opening gates or paying gems.
enum class PetRaceNews { NewBone, AllBonesFound, PetAwake };
struct PetRaceBoneUncoveredResults : RewardResults {
    std::string NewPetTimer;
    PetRaceNews News{};
};

struct RewardPetRaaceBone : RewardOfKind<RewardTypes::PetRaceBoneRewarded> {};
struct PetRaceBoneRewardedResults : RewardResults {
    bool ShowBoneReward = false;
    int BoneCounter = 0;
};
