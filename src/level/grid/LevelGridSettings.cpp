#include "level/grid/LevelGridSettings.h"

CONTENT(LevelGridSettings, MaxBaseOccupiedCountLimit, MaxBaseOccupiedSpawnLocalOffsetZ, ObstacleTweenData,
        FactoryTweenData, GateTweenData, EndGateTweenData)
