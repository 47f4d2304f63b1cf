#pragma once
#include <cstdint>
#include <string_view>

#include "core/types/GridVector.h"

class IncomeGeneratorInstance;

// Gives access to the level's income buildings, which earn gold, and to their combined income.
class IIncomeGeneratorInfoProvider {
public:
    virtual double CurrentTotalIncomePerSecond() const = 0;  // Returns the combined income of all automated buildings.
    // Returns the gold that automated buildings paid in the most recent frame or time skip.
    virtual double TotalIncomeEarnedLastCycle() const = 0;
    // Returns the time, in ticks, up to which every automated building has paid its income.
    virtual int64_t PaidUntil() const = 0;
    virtual int GetNumUnlockedIncomeGenerators() const = 0;
    // Returns whether any active building is linked to this card. Does not check whether the player owns the card.
    virtual bool HasCardActive(std::string_view cardID) const = 0;
    virtual IncomeGeneratorInstance* TryGetInstanceWithID(GridVector idPos) const = 0;

protected:
    ~IIncomeGeneratorInfoProvider() = default;
};

class IIncomeGeneratorUnlockInfoProvider {
public:
    // Returns whether every building up to this row has been activated.
    virtual bool CanUnlockGateAtDistance(int zPosition) const = 0;

protected:
    ~IIncomeGeneratorUnlockInfoProvider() = default;
};
