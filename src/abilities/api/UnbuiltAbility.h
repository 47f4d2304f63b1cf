#pragma once
#include "abilities/api/BaseAbility.h"
#include "core/config/ValueDefinition.h"

// Stands in for a kind that does nothing yet. It has a value to show, and never triggers.
struct UnbuiltAbility : BaseAbility {
    ValueLines Values;
    std::string Pattern;  // without one, they are seconds

    std::string GetScalableDisplayValue(int level) const override;
};
