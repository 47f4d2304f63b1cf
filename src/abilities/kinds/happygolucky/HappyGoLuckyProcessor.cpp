#include "abilities/api/HappyGoLucky.h"
#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "abilities/kinds/happygolucky/HappyGoLuckyAbilityResult.h"
#include "core/text/NumberText.h"
#include "engine/base/log.h"
#include "level/obstacles/ObstacleFactory.h"

namespace {
class HappyGoLuckyProcessor
    : public TypedAbilityProcessor<HappyGoLuckyAbility, HappyGoLuckyAbilityResult, HappyGoLuckyTriggerContext> {
    bool CanActivateOn(const HappyGoLuckyTriggerContext& pickup, int) override {
        if (pickup.Currency != _abilityData->Currency) return false;
        if (const ObstacleInstance* obstacle = _obstacles->TryGetAtPositionIncludingDestroyedObstacles(pickup.IdPos))
            return MaskHolds(_abilityData->SupportedObstacleRewardsMask, obstacle->RewardType);
        logWarning("[{}] Unable to find the obstacle at {} to test target obstacle reward drop", Name(),
                   pickup.IdPos.ToString());
        return true;
    }
    bool DoesTick(int level) override { return RollChance(_abilityData->TriggerChancePerLevel, level); }

    std::shared_ptr<HappyGoLuckyAbilityResult> Gather(const HappyGoLuckyTriggerContext& pickup, int level) override {
        const auto result = std::make_shared<HappyGoLuckyAbilityResult>();
        result->WorldPosition = pickup.WorldPosition;
        result->Currency = pickup.Currency;
        result->BaseIncome = pickup.Amount;
        result->Multiplier = _abilityData->BonusMultiplierPerLevel.GetValues(level);
        const int limit = CountAtLevel(_abilityData->ReTriggerLimitPerLevel, level);
        while (result->TriggerCount < limit && DoesTick(level)) ++result->TriggerCount;
        return result;
    }
    void Resolve(HappyGoLuckyAbilityResult& result) override {
        AbilityEffects::Grant(result.Currency, result.AmountAfter(result.TriggerCount), result.WorldPosition);
    }

    Inject<ObstacleFactory> _obstacles;
};
}  // namespace

CONTENT(HappyGoLuckyAbility, BASE(BaseAbility), Currency, TriggerChancePerLevel, ReTriggerLimitPerLevel,
        BonusMultiplierPerLevel, SupportedObstacleRewardsMask)
CONTENT(HappyGoLuckyProcessor)

std::string HappyGoLuckyAbility::GetScalableDisplayValue(int level) const {
    return "x" + ForPlayers(ToPatternString(BonusMultiplierPerLevel.GetValues(level), "0.#"));
}

void HappyGoLuckyAbility::Loaded(const Json& json, FieldReader& reader) {
    BaseAbility::Loaded(json, reader);
    using enum VisualisationTypes;
    if (Contains(SupportedVisualisationMethods, Animation) && !Contains(SupportedVisualisationMethods, ParticleEffects))
        reader.error(json, "its Animation waits for its ParticleEffects, which are not shown");
}
