#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"

// In a new level and behind each checkpoint, a wave rolls towards the next gate. Each column carries some seconds of a
// new worker's damage.
struct SodaWaveAbility : BaseAbility {
    ValueLines DamageDurationPerLevel;

    std::string GetScalableDisplayValue(int level) const override;
};
