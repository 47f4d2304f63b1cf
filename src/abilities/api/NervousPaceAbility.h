#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"

// When a checkpoint opens, the starter building pays a bonus worth N seconds of the level's total income.
struct NervousPaceAbility : BaseAbility {
    ValuesPerLevel EarnedSecondsPerLevel;

    std::string GetScalableDisplayValue(int level) const override;
};
