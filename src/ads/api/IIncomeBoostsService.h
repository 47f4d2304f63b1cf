#pragma once
#include "ads/api/IncomeBoostMessages.h"

// Boosts that multiply the income for some time.
class IIncomeBoostsService {
public:
    virtual double GetIncomeBoostMultiplier(IncomeBoostTypes type) const = 0;
    virtual bool IsBoostActive(IncomeBoostTypes type) = 0;  // announces a beginning or an end that it finds
    virtual void FireEffectsIfBoostActive() const = 0;

protected:
    ~IIncomeBoostsService() = default;
};
