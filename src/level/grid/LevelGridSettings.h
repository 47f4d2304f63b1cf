#pragma once
#include "engine/data/content.h"
#include "presentation/effects/dress/HitableTweenData.h"

// How much room there is for workers, and how the things of the level look when they are hit.
struct LevelGridSettings : AssetObject {
    int MaxBaseOccupiedCountLimit = 10;         // the limit of workers, before stats change it
    int MaxBaseOccupiedSpawnLocalOffsetZ = -2;  // rows from the base to the first row where new workers appear
    HitableTweenData ObstacleTweenData, FactoryTweenData, GateTweenData, EndGateTweenData;
};
