#pragma once
#include "engine/data/content.h"
#include "presentation/effects/dress/HitableTweenData.h"

// How much room there is for workers, and how the things of the level look when they are hit.
struct LevelGridSettings : AssetObject {
    int MaxBaseOccupiedCountLimit = 10;         // workers, before stats change it
    int MaxBaseOccupiedSpawnLocalOffsetZ = -2;  // from the base to the first row where new ones appear
    HitableTweenData ObstacleTweenData, FactoryTweenData, GateTweenData, EndGateTweenData;
};
