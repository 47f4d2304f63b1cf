#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"
#include "core/types/GridVector.h"

// When a new level starts or a checkpoint opens, the toughest patch of obstacles in the current section catches fire.
// Burning obstacles take more damage from workers.
struct DragonsBreathAbility : BaseAbility {
    ValuesPerLevel AdditionalDamageMultiplierPerLevel;
    int SupportedObstacleRewardsMask = -1;  // bit mask of the ObstacleRewardTypes whose obstacles can burn
    GridVector TargetAreaSize{4, 4};
    int MinimumAffectedObstacles = 1;
    int SystemPriority = 25;  // the fire is hidden if a feature with a higher priority replaces the obstacle's model

    std::string GetScalableDisplayValue(int level) const override;
};
