#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "engine/data/content.h"

struct LevelLayout;
struct ObstacleGridObject;

// The health of obstacles.
struct ObstacleSettings : AssetObject, IDynamicConfig {
    float MinimumDestroyTime = 5;  // seconds that workers need at least for a whole obstacle
    float IncomeFactoryHealthMultiplier = 4;
    float CheckpointHealthMultiplier = 5;
    float EndGateHealthMultiplier = 5;
    float TreatBoxHealthMultiplier = 1.5f;
    ValueLines blockHpDefinitions;  // the health of each level

    double GetObstacleHealthForLevel(int levelIndex) const;  // Beyond the table, returns the health of its last level.
    float GetObstacleHealthMultiplier(const ObstacleGridObject& gridObject, const LevelLayout& levelLayout) const;
};
