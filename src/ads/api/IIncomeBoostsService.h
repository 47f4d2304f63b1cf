#pragma once
#include "ads/api/IncomeBoostMessages.h"
#include "core/save/data/BoostSaveData.h"

// Temporary boosts that multiply income.
class IIncomeBoostsService {
public:
    virtual double GetIncomeBoostMultiplier(IncomeBoostTypes type) const = 0;  // returns 1 if no boost is active
    // Returns the active boost, or an expired one for which automated buildings may still owe income. If there is
    // neither, the result has a multiplier of 1.
    virtual IncomeBoost GetLatestBoost(IncomeBoostTypes type) const = 0;
    virtual bool IsBoostActive(IncomeBoostTypes type) const = 0;
    virtual void FireEffectsIfBoostActive() const = 0;

protected:
    ~IIncomeBoostsService() = default;
};
