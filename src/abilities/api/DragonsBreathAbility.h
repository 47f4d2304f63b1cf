#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"
#include "core/types/GridVector.h"

// In a new level and behind each checkpoint, the toughest patch of obstacles catches fire. What burns takes more damage
// from those who dig at it.
struct DragonsBreathAbility : BaseAbility {
    ValueLines AdditionalDamageMultiplierPerLevel;
    int SupportedObstacleRewardsMask = -1;  // a bit for each of the ObstacleRewardTypes that can burn
    GridVector TargetAreaSize{4, 4};
    int MinimumAffectedObstacles = 1;
    int SystemPriority = 25;  // against others who change an obstacle's look, or want its cell

    std::string GetScalableDisplayValue(int level) const override;
};
