#include "level/obstacles/ObstacleSettings.h"

#include <algorithm>

#include "engine/base/log.h"
#include "level/layout/LevelLayout.h"

CONTENT(ObstacleSettings, MinimumDestroyTime, IncomeFactoryHealthMultiplier, CheckpointHealthMultiplier,
        EndGateHealthMultiplier, TreatBoxHealthMultiplier, blockHpDefinitions)

double ObstacleSettings::GetObstacleHealthForLevel(int levelIndex) const {
    const double health = blockHpDefinitions.GetValues(levelIndex);
    if (levelIndex >= 0 && levelIndex < blockHpDefinitions.MaxLevel()) return health;
    logError("Obstacle doesnt have a Health Value at index {}", levelIndex);
    return std::max(health, 1.0);
}

static float either(float override, float usual) { return override > 0 ? override : usual; }

float ObstacleSettings::GetObstacleHealthMultiplier(const ObstacleGridObject& gridObject,
                                                    const LevelLayout& levelLayout) const {
    if (IsTreatBox(gridObject.ObstacleRewardType)) return TreatBoxHealthMultiplier;
    if (gridObject.EndsLevel()) return either(levelLayout.EndGateHealthMultiOverride, EndGateHealthMultiplier);
    switch (gridObject.Kind()) {
        case ObstacleKinds::Gate: return either(levelLayout.CheckPointHealthMultiOverride, CheckpointHealthMultiplier);
        case ObstacleKinds::IncomeGenerator:
            return either(levelLayout.FactoryHealthMultiOverride, IncomeFactoryHealthMultiplier);
        default: return either(levelLayout.StandardObstacleHealthMultiOverride, 1);
    }
}
