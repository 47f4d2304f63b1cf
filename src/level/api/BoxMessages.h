#pragma once
#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"

// Boxes that fall into the level, and what comes out of them.

struct SpawnBoxEvent {
    int RewardId = 0;
    GridVector Pos;
    RewardTypes RewardType = RewardTypes::Worker;
    RewardBoxTypes RewardBoxType = RewardBoxTypes::NormalBox;
    bool AbilitySpawned = false;
};

struct ReleaseWorkerEvent {
    int WorkerId = 0;
    WorkerTypes WorkerType = WorkerTypes::Normal;
    RewardBoxTypes RewardBoxType = RewardBoxTypes::NormalBox;
};
struct OnBoxMovedEvent {
    int RewardID = 0;
    ::GridVector GridVector;  // where it is now
};
struct ReleaseDareDiriEvent {
    int DareDiriID = 0;
};
struct GiveBonusBoxRewardEvent {
    GridVector Pos;
};
