#pragma once
#include <memory>
#include <string>

#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"

struct RewardResults;

// Messages about the boxes that drop into the level, and their contents.

struct SpawnBoxEvent {
    int RewardId = 0;
    GridVector Pos;
    RewardTypes RewardType = RewardTypes::Worker;
    RewardBoxTypes RewardBoxType = RewardBoxTypes::NormalBox;
    bool AbilitySpawned = false;
};

struct BoxSpawnedEvent {
    int Id = 0;
    GridVector Pos;
    RewardTypes RewardType{};
    RewardBoxTypes RewardBoxType{};
    bool AbilitySpawned = false;
};
struct TriggerSpawnerAnimationEvent {
    bool Reset = false;  // true: plays the launcher's idle animation; false: its shoot animation
};
struct BoxTappedEvent {
    int id = 0;
};
struct BoxOpenedEvent {
    GridVector Pos;
    int RewardId = 0;
    RewardTypes RewardType{};
    RewardBoxTypes BoxType{};
};
struct ReleaseWorkerEvent {
    int WorkerId = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
    RewardBoxTypes RewardBoxType = RewardBoxTypes::NormalBox;
};
struct OnBoxMovedEvent {
    int RewardID = 0;
    ::GridVector GridVector;                       // the box's new cell
    RewardTypes RewardType = RewardTypes::Worker;  // `RewardID` is unique only among rewards of this type
};
struct ReleaseDareDiriEvent {
    int DareDiriID = 0;
};
struct GiveBonusBoxRewardEvent {
    GridVector Pos;
};
struct BonusBoxOpenedEvent {
    GridVector Pos;
    ::BonusBoxRewardTypes BonusBoxRewardTypes{};  // AdWatch also covers rewards offered for gems
};

// Offers a bonus box's reward for watching an ad or for gems. The popup grants the reward through BonusBoxController,
// and notifies it when the offer ends.
struct UIShowAdWatchBonusBoxPopupEvent {
    BonusBoxRewardTypes BoxRewardType{};
    int GemCostAmount = 0;
    std::shared_ptr<struct RewardResults> RewardResults;
    bool IsLimitedReward = false;
    GridVector RewardPos;
};

// Debug options that override the rewards of bonus boxes.
struct DebugBonusBoxChangedEvent {
    std::pair<BonusBoxRewardTypes, std::string> SelectedRewardId;  // the reward's pool and asset name
    bool OverrideReward = false;
    // whether to set the level of rewarded workers to OverrideRewardWorkerIndex
    bool SelectedRewardWorkerIndex = false;
    int OverrideRewardWorkerIndex = 0;
};
