#pragma once
#include "level/ObstacleGridObject.h"

// One level as its designer laid it out.
struct LevelLayout : AssetObject {
    // How much more health obstacles have here; at 0, the obstacle settings say it.
    float StandardObstacleHealthMultiOverride = 0;
    float CheckPointHealthMultiOverride = 0;
    float EndGateHealthMultiOverride = 0;
    float FactoryHealthMultiOverride = 0;
};
