#pragma once
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"

// Messages about pickups, which stay on the ground until the player collects them.

struct SpawnLevelCurrencyEvent {
    CurrencyTypes CurrencyType = CurrencyTypes::Gold;
    double Amount = 0;
    GridVector Pos;
    // The maximum number of pickups of this currency in the level, or 0 for no limit. Once it is reached, the amount is
    // added to an existing pickup.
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
    int ProgressionLevel = 0;  // the progression level that determines the chest's contents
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

// Moves pickups and ability effects from the source cell to the target cell, to make room for a worker.
struct GenericSwapTilesEvent {
    GridVector Source, Target;
};
