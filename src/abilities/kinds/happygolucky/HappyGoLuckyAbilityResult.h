#pragma once
#include "abilities/api/AbilityResult.h"
#include "core/types/CurrencyTypes.h"

// The multiplied currency, which is paid instead of the amount that the player picked up.
struct HappyGoLuckyAbilityResult : PositionalAbilityResult {
    CurrencyTypes Currency{};
    int TriggerCount = 1;
    double BaseIncome = 0, Multiplier = 1;
    FIELDS(Currency, TriggerCount, BaseIncome, Multiplier)

    double AmountAfter(int triggers) const { return BaseIncome * Multiplier * triggers; }
    Json GetAbilityData() const override { return toJson(*this); }
};
