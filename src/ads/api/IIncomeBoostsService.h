#pragma once
#include "ads/api/IncomeBoostMessages.h"
#include "core/save/data/BoostSaveData.h"

// Boosts that multiply the income for some time.
class IIncomeBoostsService {
public:
    virtual double GetIncomeBoostMultiplier(IncomeBoostTypes type) const = 0;  // of this moment
    // The one that runs, or that has ended since the buildings last paid. Without either, its multiplier is 1.
    virtual IncomeBoost GetLatestBoost(IncomeBoostTypes type) const = 0;
    virtual bool IsBoostActive(IncomeBoostTypes type) const = 0;
    virtual void FireEffectsIfBoostActive() const = 0;

protected:
    ~IIncomeBoostsService() = default;
};
