#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"

// When a new level starts or a checkpoint opens, a wave rolls towards the next gate. In each column, it deals up to N
// seconds of a new worker's damage.
struct SodaWaveAbility : BaseAbility {
    ValuesPerLevel DamageDurationPerLevel;

    std::string GetScalableDisplayValue(int level) const override;
};
