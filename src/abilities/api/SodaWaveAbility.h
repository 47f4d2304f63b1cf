#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"

// In a new level and behind each checkpoint, a wave rolls towards the next gate. Each of its columns has the damage
// that a new worker does in some seconds.
struct SodaWaveAbility : BaseAbility {
    ValuesPerLevel DamageDurationPerLevel;

    std::string GetScalableDisplayValue(int level) const override;
};
