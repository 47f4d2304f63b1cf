#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"

// When a building is activated, all obstacles that workers can reach take N seconds of a new worker's damage.
struct BlizzardAbility : BaseAbility {
    // Set on obstacles that a blizzard is about to break, so that the Surprise ability does not target them.
    static constexpr const char* TargetObstacleFlag = "BlizzardAbilityTarget";

    ValuesPerLevel ObstacleMinutesDamage;  // in seconds, despite the name; multiplied by a new worker's DPS

    std::string GetScalableDisplayValue(int level) const override;
};
