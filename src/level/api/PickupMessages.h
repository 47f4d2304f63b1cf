#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"

// What lies on the ground until it is tapped.

struct SpawnLevelCurrencyEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double Amount = 0;
    GridVector Pos;
    int MaxTypeSpawns = 0;  // 0: any number
    bool ForceCombineWithExisting = false;
};
struct LevelCurrencyClaimedEvent {
    int id = 0;
    Vec3 Position;
};
struct OnLevelCurrencyCollectedEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
};
struct SpawnLevelChestEvent {
    ChestTypes ChestType{};
    GridVector Pos;
    int ProgressionLevel = 0;  // at which it will be rolled
};
struct LevelChestTappedEvent {
    int Id = 0;
    Vec3 Position;
};
struct LevelTreatBoxTappedEvent {
    int Id = 0;
    Vec3 Position;
};
struct SpawnLevelTreatBoxEvent {
    ObstacleRewardTypes TreatBoxType{};
    GridVector Pos;
};

// What lies on one cell glides to another.
struct GenericSwapTilesEvent {
    GridVector Source, Target;
};
