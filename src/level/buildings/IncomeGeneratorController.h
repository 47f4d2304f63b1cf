#pragma once
#include "engine/base/scope.h"
#include "level/api/IDecisionPointTimeProvider.h"

class IncomeGeneratorFactory;

// Activates and automates generators when the player asks for it in a popup, and upgrades them for the simulator.
class IncomeGeneratorController : public Living, public IDecisionPointTimeProvider {
public:
    IncomeGeneratorController();
    // Brings so many buildings to their next milestones, as far as the gold goes; the first one gets the rest.
    void AutoUpgradeIncomeGenerators(int previousBuildingsToLevelIfMilestone);
    int64_t GetTicksUntilNextDecisionPoint() const override;  // until the next payout that is not waiting already

private:
    Inject<IncomeGeneratorFactory> _incomeGenerators;
};
