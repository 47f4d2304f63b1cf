#pragma once
#include "engine/scope.h"
#include "level/IDecisionPointTimeProvider.h"

class IncomeGeneratorFactory;

// Activates generators when the player asks for it in a popup.
class IncomeGeneratorController : public Living, public IDecisionPointTimeProvider {
public:
    IncomeGeneratorController();
    int64_t GetTicksUntilNextDecisionPoint() const override;  // until the next payout

private:
    Inject<IncomeGeneratorFactory> _incomeGenerators;
};
