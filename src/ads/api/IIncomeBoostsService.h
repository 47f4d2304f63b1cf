#pragma once
#include "ads/api/IncomeBoostMessages.h"

// Boosts that multiply the income for some time.
class IIncomeBoostsService {
public:
    virtual double GetIncomeBoostMultiplier(IncomeBoostTypes type) const = 0;
    bool IsBoostActive(IncomeBoostTypes type) const { return GetIncomeBoostMultiplier(type) > 1; }

protected:
    ~IIncomeBoostsService() = default;
};
