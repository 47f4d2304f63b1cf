#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"

// Messages about things that lie on the ground until the player takes them.

struct SpawnLevelCurrencyEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double Amount = 0;
    GridVector Pos;
    // The largest number of heaps of this currency in the level; 0 if there is no limit. When that many lie there, the
    // amount joins one of them.
    int MaxTypeSpawns = 0;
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
    int ProgressionLevel = 0;  // the player's progress, on which the chest's content depends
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

// Moves whatever lies on the source cell to the target cell, as a worker takes its place.
struct GenericSwapTilesEvent {
    GridVector Source, Target;
};
