#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/config/ValueDefinition.h"
#include "engine/data/content.h"

struct LevelLayout;
struct ObstacleGridObject;

// How much obstacles can bear.
struct ObstacleSettings : AssetObject, IDynamicConfig {
    float MinimumDestroyTime = 5;  // seconds that a whole one takes at least
    float IncomeFactoryHealthMultiplier = 4;
    float CheckpointHealthMultiplier = 5;
    float EndGateHealthMultiplier = 5;
    float TreatBoxHealthMultiplier = 1.5f;
    ValueLines blockHpDefinitions;  // the health of each level

    double GetObstacleHealthForLevel(int levelIndex) const;  // beyond the table, the last one
    float GetObstacleHealthMultiplier(const ObstacleGridObject& gridObject, const LevelLayout& levelLayout) const;
};
