#pragma once
#include "engine/data/content.h"
#include "presentation/effects/dress/HitableTweenData.h"

// The worker limit, the spawn area, and the hit animations of level objects.
struct LevelGridSettings : AssetObject {
    int MaxBaseOccupiedCountLimit = 10;         // maximum number of workers, before bonuses
    int MaxBaseOccupiedSpawnLocalOffsetZ = -2;  // row offset of the spawn area; see LevelGridState::FirstSpawnRow
    HitableTweenData ObstacleTweenData, FactoryTweenData, GateTweenData, EndGateTweenData;
};
