#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"

// When a building is activated, every obstacle within reach takes some seconds of a new worker's damage.
struct BlizzardAbility : BaseAbility {
    // On the obstacles that a blizzard under way will break, so that other abilities leave them alone.
    static constexpr const char* TargetObstacleFlag = "BlizzardAbilityTarget";

    ValueLines ObstacleMinutesDamage;  // seconds, not minutes

    std::string GetScalableDisplayValue(int level) const override;
};
