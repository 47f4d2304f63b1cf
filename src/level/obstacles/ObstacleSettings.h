#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "engine/data/content.h"

struct LevelLayout;
struct ObstacleGridObject;

// Settings for the health of obstacles, and for how fast they can break.
struct ObstacleSettings : AssetObject, IDynamicConfig {
    float MinimumDestroyTime = 5;  // minimum time to break an undamaged obstacle, in seconds
    float IncomeFactoryHealthMultiplier = 4;
    float CheckpointHealthMultiplier = 5;
    float EndGateHealthMultiplier = 5;
    float TreatBoxHealthMultiplier = 1.5f;
    ValuesPerLevel blockHpDefinitions;  // base health for each obstacle level

    // Logs an error and clamps the index if it is out of range.
    double GetObstacleHealthForLevel(int levelIndex) const;
    float GetObstacleHealthMultiplier(const ObstacleGridObject& gridObject, const LevelLayout& levelLayout) const;
};
