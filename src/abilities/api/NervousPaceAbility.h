#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"

// When a checkpoint opens, the starter building pays what the whole level earns in some seconds.
struct NervousPaceAbility : BaseAbility {
    ValuesPerLevel EarnedSecondsPerLevel;

    std::string GetScalableDisplayValue(int level) const override;
};
