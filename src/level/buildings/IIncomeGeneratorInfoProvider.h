#pragma once
#include <cstdint>
#include <string_view>

#include "core/types/GridVector.h"

class IncomeGeneratorInstance;

// Answers questions about the buildings of a level that earn gold.
class IIncomeGeneratorInfoProvider {
public:
    virtual double CurrentTotalIncomePerSecond() const = 0;  // Returns the income of all automated buildings.
    // Returns the gold that buildings paid by themselves in the last frame or time skip.
    virtual double TotalIncomeEarnedLastCycle() const = 0;
    // Returns the moment up to which all automated buildings have paid their income.
    virtual int64_t PaidUntil() const = 0;
    virtual int GetNumUnlockedIncomeGenerators() const = 0;
    // Tells whether the card raises the income of a working building.
    virtual bool HasCardActive(std::string_view cardID) const = 0;
    virtual IncomeGeneratorInstance* TryGetInstanceWithID(GridVector idPos) const = 0;

protected:
    ~IIncomeGeneratorInfoProvider() = default;
};

class IIncomeGeneratorUnlockInfoProvider {
public:
    // Tells whether all buildings up to this row are activated.
    virtual bool CanUnlockGateAtDistance(int zPosition) const = 0;

protected:
    ~IIncomeGeneratorUnlockInfoProvider() = default;
};
