#include "level/obstacles/ObstacleSettings.h"

#include <algorithm>

#include "engine/base/log.h"
#include "level/layout/LevelLayout.h"

CONTENT(ObstacleSettings, MinimumDestroyTime, IncomeFactoryHealthMultiplier, CheckpointHealthMultiplier,
        EndGateHealthMultiplier, TreatBoxHealthMultiplier, blockHpDefinitions)

double ObstacleSettings::GetObstacleHealthForLevel(int levelIndex) const {
    if (blockHpDefinitions.Has(levelIndex)) return blockHpDefinitions[levelIndex];
    logError("Obstacle doesnt have a Health Value at index {}", levelIndex);
    return std::max(blockHpDefinitions.Last(), 1.0);
}

static float either(float override, float usual) { return override > 0 ? override : usual; }

float ObstacleSettings::GetObstacleHealthMultiplier(const ObstacleGridObject& gridObject,
                                                    const LevelLayout& levelLayout) const {
    switch (gridObject.ObstacleRewardType) {
        case ObstacleRewardTypes::TreatBoxA:
        case ObstacleRewardTypes::TreatBoxB:
        case ObstacleRewardTypes::TreatBoxC: return TreatBoxHealthMultiplier;
        default: break;
    }
    if (auto* gate = dynamic_cast<const GateGridObject*>(&gridObject)) {
        return gate->IsFinalGate ? either(levelLayout.EndGateHealthMultiOverride, EndGateHealthMultiplier)
                                 : either(levelLayout.CheckPointHealthMultiOverride, CheckpointHealthMultiplier);
    }
    if (dynamic_cast<const IncomeGeneratorGridObject*>(&gridObject)) {
        return either(levelLayout.FactoryHealthMultiOverride, IncomeFactoryHealthMultiplier);
    }
    return either(levelLayout.StandardObstacleHealthMultiOverride, 1);
}
