#pragma once
#include "abilities/api/AbilityResult.h"
#include "core/types/CurrencyTypes.h"

// A lucky find, which is paid in place of the currency that the player picked up.
struct HappyGoLuckyAbilityResult : PositionalAbilityResult {
    CurrencyTypes Currency{};
    int TriggerCount = 1;
    double BaseIncome = 0, Multiplier = 1;
    FIELDS(Currency, TriggerCount, BaseIncome, Multiplier)

    double AmountAfter(int triggers) const { return BaseIncome * Multiplier * triggers; }
    Json GetAbilityData() const override { return toJson(*this); }
};
