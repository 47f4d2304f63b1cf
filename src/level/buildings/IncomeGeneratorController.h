#pragma once
#include "engine/base/scope.h"
#include "level/api/IDecisionPointTimeProvider.h"

class IncomeGeneratorFactory;

// Activates and automates buildings when the player asks for it in a popup.
class IncomeGeneratorController : public LivingObject, public IDecisionPointTimeProvider {
public:
    IncomeGeneratorController();
    // Buys whole milestones for this many buildings, in the order of IncomeGeneratorFactory, as far as the gold goes.
    // Then the first building gets the rest of the gold.
    void AutoUpgradeIncomeGenerators(int previousBuildingsToLevelIfMilestone);
    // Returns the time until the next payout of a building that is earning.
    int64_t GetTicksUntilNextDecisionPoint() const override;

private:
    Inject<IncomeGeneratorFactory> _incomeGenerators;
};
