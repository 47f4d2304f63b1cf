#pragma once
#include "ads/api/IIncomeBoostsService.h"
#include "engine/base/living.h"

// Boosts that multiply the income for some time. Nothing starts one yet.
class IncomeBoostsService : public Living, public IIncomeBoostsService {
public:
    double GetIncomeBoostMultiplier(IncomeBoostTypes) const override { return 1; }
};
