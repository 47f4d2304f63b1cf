#pragma once
#include <memory>
#include <string>

#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"

struct RewardResults;

// Boxes that fall into the level, and what comes out of them.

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
    bool Reset = false;  // else the launcher shoots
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
    ::GridVector GridVector;                       // where it is now
    RewardTypes RewardType = RewardTypes::Worker;  // each kind counts its own ids
};
struct ReleaseDareDiriEvent {
    int DareDiriID = 0;
};
struct GiveBonusBoxRewardEvent {
    GridVector Pos;
};
struct BonusBoxOpenedEvent {
    GridVector Pos;
    ::BonusBoxRewardTypes BonusBoxRewardTypes{};  // AdWatch also for an offer for gems
};

// Whoever shows the offer settles it with BonusBoxController.
struct UIShowAdWatchBonusBoxPopupEvent {
    BonusBoxRewardTypes BoxRewardType{};
    int GemCostAmount = 0;
    std::shared_ptr<struct RewardResults> RewardResults;
    bool IsLimitedReward = false;
    GridVector RewardPos;
};

// Lets testers choose what bonus boxes give.
struct DebugBonusBoxChangedEvent {
    std::pair<BonusBoxRewardTypes, std::string> SelectedRewardId;  // its pool, and the name of its file
    bool OverrideReward = false;
    bool SelectedRewardWorkerIndex = false;  // workers have the following level
    int OverrideRewardWorkerIndex = 0;
};
