#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"
#include "core/types/GridVector.h"

// In a new level and behind each checkpoint, the toughest patch of obstacles catches fire. A burning obstacle takes
// more damage from workers.
struct DragonsBreathAbility : BaseAbility {
    ValuesPerLevel AdditionalDamageMultiplierPerLevel;
    int SupportedObstacleRewardsMask = -1;  // a bit for each of the ObstacleRewardTypes that can burn
    GridVector TargetAreaSize{4, 4};
    int MinimumAffectedObstacles = 1;
    int SystemPriority = 25;  // the fire is hidden if a feature with a higher one replaces the obstacle's look

    std::string GetScalableDisplayValue(int level) const override;
};
