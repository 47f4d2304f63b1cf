#include "abilities/api/NervousPaceAbility.h"
#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"

namespace {
struct NervousPaceAbilityResult : PositionalAbilityResult {
    double BonusTime = 0, BonusIncome = 0;
    FIELDS(BonusTime, BonusIncome)

    Json GetAbilityData() const override { return toJson(*this); }
};

class NervousPaceProcessor : public TypedAbilityProcessor<NervousPaceAbility, NervousPaceAbilityResult> {
    bool CanActivateOn(const AnyCause&, int) override { return _generators->StarterBuilding(); }

    std::shared_ptr<NervousPaceAbilityResult> Gather(const AnyCause&, int level) override {
        const auto result = std::make_shared<NervousPaceAbilityResult>();
        result->WorldPosition = _generators->StarterBuilding()->ModelWorldPosition();
        result->BonusTime = _abilityData->EarnedSecondsPerLevel.GetValues(level);
        result->BonusIncome = result->BonusTime * _generators->CurrentTotalIncomePerSecond();
        return result;
    }
    void Resolve(NervousPaceAbilityResult& result) override {
        AbilityEffects::GrantGold(result.BonusIncome, result.WorldPosition);
    }

    Inject<IncomeGeneratorFactory> _generators;
};
}  // namespace

CONTENT(NervousPaceAbility, BASE(BaseAbility), EarnedSecondsPerLevel)
CONTENT(NervousPaceProcessor)

std::string NervousPaceAbility::GetScalableDisplayValue(int level) const {
    return DurationAtLevel(EarnedSecondsPerLevel, level, ScaledStatDisplayFormat);
}
