#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "engine/data/content.h"

struct LevelLayout;
struct ObstacleGridObject;

// The health of obstacles.
struct ObstacleSettings : AssetObject, IDynamicConfig {
    float MinimumDestroyTime = 5;  // the shortest time in which workers can break an undamaged obstacle, in seconds
    float IncomeFactoryHealthMultiplier = 4;
    float CheckpointHealthMultiplier = 5;
    float EndGateHealthMultiplier = 5;
    float TreatBoxHealthMultiplier = 1.5f;
    ValuesPerLevel blockHpDefinitions;  // the health of obstacles, by their level

    double GetObstacleHealthForLevel(int levelIndex) const;  // Beyond the table, returns the health of its last level.
    float GetObstacleHealthMultiplier(const ObstacleGridObject& gridObject, const LevelLayout& levelLayout) const;
};
