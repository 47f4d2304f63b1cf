#pragma once
#include "engine/base/scope.h"
#include "level/api/IDecisionPointTimeProvider.h"

class IncomeGeneratorFactory;

// Activates and automates buildings when the UI requests it.
class IncomeGeneratorController : public LivingObject, public IDecisionPointTimeProvider {
public:
    IncomeGeneratorController();
    // For each of the first n buildings, in IncomeGeneratorFactory's order, buys upgrades up to the furthest milestone
    // that the player can afford. Then spends the remaining gold on the first building.
    void AutoUpgradeIncomeGenerators(int previousBuildingsToLevelIfMilestone);
    // Returns the time until the first of the running income cycles ends, or INT64_MAX if none is running.
    int64_t GetTicksUntilNextDecisionPoint() const override;

private:
    Inject<IncomeGeneratorFactory> _incomeGenerators;
};
