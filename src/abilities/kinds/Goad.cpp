// Goad: a building that reaches a milestone has a chance to pay a bonus worth N seconds of its income.

#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "level/buildings/IncomeGeneratorInstance.h"

namespace {
struct GoadAbility : BaseAbility {
    ValuesPerLevel TriggerChancePerLevel, EarnedSecondsPerLevel;
    bool ExcludeManualIncome = true;

    std::string GetScalableDisplayValue(int level) const override {
        return DurationAtLevel(EarnedSecondsPerLevel, level, ScaledStatDisplayFormat);
    }
};

struct GoadAbilityResult : PositionalAbilityResult {
    GridVector IdPos;
    double BonusTime = 0, BonusIncome = 0;
    FIELDS(IdPos, BonusTime, BonusIncome)

    Json GetAbilityData() const override { return toJson(*this); }
};

class GoadProcessor : public TypedAbilityProcessor<GoadAbility, GoadAbilityResult, IncomeGeneratorUpgradedEvent> {
    bool CanActivateOn(const IncomeGeneratorUpgradedEvent& upgrade, int) override {
        return upgrade.hasReachedMilestone && upgrade.incomeGeneratorInstance &&
               IncomeOf(*upgrade.incomeGeneratorInstance) > 0;
    }
    bool DoesTick(int level) override { return RollChance(_abilityData->TriggerChancePerLevel, level); }

    std::shared_ptr<GoadAbilityResult> Gather(const IncomeGeneratorUpgradedEvent& upgrade, int level) override {
        const IncomeGeneratorInstance& generator = *upgrade.incomeGeneratorInstance;
        const auto result = std::make_shared<GoadAbilityResult>();
        result->WorldPosition = generator.ModelWorldPosition();
        result->IdPos = generator.IdPos();
        result->BonusTime = _abilityData->EarnedSecondsPerLevel.GetValues(level);
        result->BonusIncome = IncomeOf(generator) * result->BonusTime;
        return result;
    }
    void Resolve(GoadAbilityResult& result) override {
        AbilityEffects::GrantGold(result.BonusIncome, result.WorldPosition);
    }

    double IncomeOf(const IncomeGeneratorInstance& generator) const {
        return generator.GetIncomePerSecond(_abilityData->ExcludeManualIncome);
    }
};
}  // namespace

CONTENT(GoadAbility, BASE(BaseAbility), TriggerChancePerLevel, EarnedSecondsPerLevel, ExcludeManualIncome)
CONTENT(GoadProcessor)
