#pragma once
#include "ads/IncomeBoostMessages.h"
#include "engine/living.h"

// Boosts that multiply the income for some time. Nothing starts one yet.
class IncomeBoostsService : public Living {
public:
    double GetIncomeBoostMultiplier(IncomeBoostTypes) const { return 1; }
};
