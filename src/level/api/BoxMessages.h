#pragma once
#include <memory>
#include <string>

#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"

struct RewardResults;

// Messages about boxes that fall into the level, and about their content.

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
    bool Reset = false;  // true: the launcher stands still; false: it shoots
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
    ::BonusBoxRewardTypes BonusBoxRewardTypes{};  // AdWatch: the reward was offered for a video or for gems
};

// Offers the reward of a bonus box for a video or for gems. The popup grants the reward through BonusBoxController, and
// tells it when the offer is over.
struct UIShowAdWatchBonusBoxPopupEvent {
    BonusBoxRewardTypes BoxRewardType{};
    int GemCostAmount = 0;
    std::shared_ptr<struct RewardResults> RewardResults;
    bool IsLimitedReward = false;
    GridVector RewardPos;
};

// Lets testers choose what bonus boxes give.
struct DebugBonusBoxChangedEvent {
    std::pair<BonusBoxRewardTypes, std::string> SelectedRewardId;  // the reward's pool, and the name of its file
    bool OverrideReward = false;
    bool SelectedRewardWorkerIndex = false;  // whether workers get the level OverrideRewardWorkerIndex
    int OverrideRewardWorkerIndex = 0;
};
