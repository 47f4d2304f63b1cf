#pragma once
#include "engine/base/scope.h"
#include "rewards/inventory/Consumption.h"

class IIncomeGeneratorInfoProvider;
class Preferences;

// Applies time skip items. The time is skipped either at once or in small steps, during which the game runs faster.
class ConsumeTimeSkipProcessor : public LivingObject, public IConsumableProcessor {
public:
    ConsumeTimeSkipProcessor();

    bool CanProcessRequest(const ConsumptionRequest& request) const override;
    ConsumptionOutcome Consume(const ConsumptionRequest& request) override;
    Task<ConsumptionOutcome> ConsumeAsync(ConsumptionRequest request, CancelToken token) override;
    ConsumptionOutcome FinishNow() override;

private:
    double SkipSeconds(double seconds) const;  // Returns the gold earned in the skipped time.
    void AdvanceTo(float progress);

    Inject<IIncomeGeneratorInfoProvider> _incomeGenerators;
    Inject<Preferences> _preferences;
    const TimeSkipConsumptionSettings _settings;
    std::shared_ptr<TimeSkipConsumptionResult> _sliced;  // the result of the time skip that runs in small steps
    float _progress = 0;
};
