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
struct SpawnLevelTreatBoxEvent {
    ObstacleRewardTypes TreatBoxType{};
    GridVector Pos;
};
