#pragma once
#include "ads/api/IncomeBoostMessages.h"
#include "engine/base/message.h"

// Boosts that multiply the income for some time.
class IIncomeBoostsService {
public:
    virtual double GetIncomeBoostMultiplier(IncomeBoostTypes type) const = 0;
    bool IsBoostActive(IncomeBoostTypes type) const { return GetIncomeBoostMultiplier(type) > 1; }
    void FireEffectsIfBoostActive() const {
        if (IsBoostActive(IncomeBoostTypes::WatchAd_FactoryIncomeBoost)) publish(BoosterShowLongEffectsEvent());
    }

protected:
    ~IIncomeBoostsService() = default;
};
