#pragma once
#include <cstdint>
#include <string_view>

#include "core/types/GridVector.h"

class IncomeGeneratorInstance;

// What others ask of the generators of a level.
class IIncomeGeneratorInfoProvider {
public:
    virtual double CurrentTotalIncomePerSecond() const = 0;  // of automated ones
    virtual double TotalIncomeEarnedLastCycle() const = 0;   // by all together, in the last frame or time skip
    virtual int64_t PaidUntil() const = 0;  // each building that works by itself has paid for all before this moment
    virtual int GetNumUnlockedIncomeGenerators() const = 0;
    virtual bool HasCardActive(std::string_view cardID) const = 0;  // whether it multiplies the income of a working one
    virtual IncomeGeneratorInstance* TryGetInstanceWithID(GridVector idPos) const = 0;

protected:
    ~IIncomeGeneratorInfoProvider() = default;
};

class IIncomeGeneratorUnlockInfoProvider {
public:
    // Whether all generators up to that row are activated.
    virtual bool CanUnlockGateAtDistance(int zPosition) const = 0;

protected:
    ~IIncomeGeneratorUnlockInfoProvider() = default;
};
