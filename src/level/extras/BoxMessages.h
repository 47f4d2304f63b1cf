#pragma once
#include "core/shared/GridVector.h"
#include "core/shared/LevelObjectTypes.h"
#include "core/shared/RewardTypes.h"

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
struct ReleaseDareDiriEvent {
    int DareDiriID = 0;
};
struct GiveBonusBoxRewardEvent {
    GridVector Pos;
};
