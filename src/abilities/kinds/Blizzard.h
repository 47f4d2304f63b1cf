#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"

// When a building is activated, every obstacle within reach takes the damage that a new worker does in some seconds.
struct BlizzardAbility : BaseAbility {
    // Marks the obstacles that a blizzard under way will break, so that Surprise leaves them alone.
    static constexpr const char* TargetObstacleFlag = "BlizzardAbilityTarget";

    ValuesPerLevel ObstacleMinutesDamage;  // seconds of a new worker's damage, not minutes

    std::string GetScalableDisplayValue(int level) const override;
};
