#pragma once
#include "engine/base/scope.h"
#include "rewards/inventory/Consumption.h"

class IIncomeGeneratorInfoProvider;
class Preferences;

// Carries out time skips. The skipped time passes at once, or in slices while everything moves faster for a moment.
class ConsumeTimeSkipProcessor : public LivingObject, public IConsumableProcessor {
public:
    ConsumeTimeSkipProcessor();

    bool CanProcessRequest(const ConsumptionRequest& request) const override;
    ConsumptionOutcome Consume(const ConsumptionRequest& request) override;
    Task<ConsumptionOutcome> ConsumeAsync(ConsumptionRequest request, CancelToken token) override;
    ConsumptionOutcome FinishNow() override;

private:
    double SkipSeconds(double seconds) const;  // returns the gold that was earned in that time
    void AdvanceTo(float progress);

    Inject<IIncomeGeneratorInfoProvider> _incomeGenerators;
    Inject<Preferences> _preferences;
    const TimeSkipConsumptionSettings _settings;
    std::shared_ptr<TimeSkipConsumptionResult> _sliced;  // the result of the time skip that passes in slices
    float _progress = 0;
};
