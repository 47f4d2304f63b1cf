#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"

// When a checkpoint opens, the starter building pays some seconds of the whole level's income.
struct NervousPaceAbility : BaseAbility {
    ValueLines EarnedSecondsPerLevel;

    std::string GetScalableDisplayValue(int level) const override;
};
