#pragma once
#include "ads/api/IncomeBoostMessages.h"
#include "core/save/data/BoostSaveData.h"

// Boosts that multiply the income for some time.
class IIncomeBoostsService {
public:
    virtual double GetIncomeBoostMultiplier(IncomeBoostTypes type) const = 0;  // returns 1 while no boost runs
    // Returns the running boost. A boost that has ended is still returned until the buildings have paid the income of
    // its time. Without a boost, the multiplier of the result is 1.
    virtual IncomeBoost GetLatestBoost(IncomeBoostTypes type) const = 0;
    virtual bool IsBoostActive(IncomeBoostTypes type) const = 0;
    virtual void FireEffectsIfBoostActive() const = 0;

protected:
    ~IIncomeBoostsService() = default;
};
