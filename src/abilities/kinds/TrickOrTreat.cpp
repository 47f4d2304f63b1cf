// Trick or Treat: opening a free bonus box has a chance to damage the frontmost obstacles (the trick) or to pay N
// seconds of the level's income (the treat).

#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "abilities/framework/ObstacleSearch.h"
#include "core/text/NumberText.h"
#include "core/util/Random.h"
#include "level/api/BoxMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"

namespace {
struct TrickOrTreatAbility : BaseAbility {
    ValuesPerLevel TriggerChancePerLevel, TrickOddsPerLevel;
    int SupportedBoxTypes = 0;                                      // only shown on a debug page; has no effect
    ValuesPerLevel DamageSecondsPerLevel, ProjectileCountPerLevel;  // for tricks
    ValuesPerLevel EarnedSecondsPerLevel;                           // for treats
    ValuesPerLevel DisplayValuePerLevel;
    float ActivationCooldown = 180;  // cooldown of the ability's popup, in real-time seconds

    std::string GetScalableDisplayValue(int level) const override {
        return "x" + ForPlayers(ToGeneralString(DisplayValuePerLevel.GetValues(level)));
    }
};

struct TrickOrTreatAbilityTrickResult : DamageTargetsResult {
    GridVector IdPos;  // the cell of the box

    Json GetAbilityData() const override {
        Json data = Json::object();
        data.set("SubType", "Trick");
        data.set("IdPos", toJson(IdPos));
        data.set("Targets", TargetsData());
        data.set("TargetCount", TargetCount());
        return data;
    }
};

struct TrickOrTreatAbilityTreatResult : PositionalAbilityResult {
    double BonusTime = 0, BonusIncome = 0;

    Json GetAbilityData() const override {
        Json data = Json::object();
        data.set("SubType", "Treat");
        data.set("BonusTime", BonusTime);
        data.set("BonusIncome", BonusIncome);
        return data;
    }
};

class TrickOrTreatProcessor
    : public TypedAbilityProcessor<TrickOrTreatAbility, PositionalAbilityResult, BonusBoxOpenedEvent> {
    bool CanActivateOn(const BonusBoxOpenedEvent& box, int) override {
        return box.BonusBoxRewardTypes == BonusBoxRewardTypes::Free && !_search->Find({.From = box.Pos}).empty();
    }
    bool DoesTick(int level) override { return RollChance(_abilityData->TriggerChancePerLevel, level); }

    std::shared_ptr<PositionalAbilityResult> Gather(const BonusBoxOpenedEvent& box, int level) override {
        const bool isTrick = _abilityData->TrickOddsPerLevel.GetValues(level) >= GameRandom->NextFloat();
        const auto result = isTrick ? Trick(box.Pos, level) : Treat(level);
        if (!result) return nullptr;
        result->WorldPosition = box.Pos.ToVec3XZ();
        result->ActivationCustomCooldownTime = _abilityData->ActivationCooldown;
        return result;
    }
    std::shared_ptr<PositionalAbilityResult> Trick(GridVector box, int level) const {
        const double damage = _abilityData->DamageSecondsPerLevel.GetValues(level) * _effects->GetHighestDpsValue();
        const int projectiles = CountAtLevel(_abilityData->ProjectileCountPerLevel, level);
        const auto trick = std::make_shared<TrickOrTreatAbilityTrickResult>();
        trick->IdPos = box;
        for (const ObstacleInstance* obstacle : _search->Find({.From = box})) {
            if (trick->TargetCount() < projectiles) trick->Targets.emplace_back(*obstacle, damage);
        }
        return trick->Targets.empty() ? nullptr : trick;
    }
    std::shared_ptr<PositionalAbilityResult> Treat(int level) const {
        const auto treat = std::make_shared<TrickOrTreatAbilityTreatResult>();
        treat->BonusTime = _abilityData->EarnedSecondsPerLevel.GetValues(level);
        treat->BonusIncome = treat->BonusTime * _generators->CurrentTotalIncomePerSecond();
        return treat;
    }

    void Resolve(PositionalAbilityResult& result) override {
        if (const auto* trick = dynamic_cast<TrickOrTreatAbilityTrickResult*>(&result))
            return _effects->ApplyDamage(trick->Targets, Name());
        const auto& treat = dynamic_cast<TrickOrTreatAbilityTreatResult&>(result);
        AbilityEffects::GrantGold(treat.BonusIncome, treat.WorldPosition);
    }

    Inject<AbilityEffects> _effects;
    Inject<ObstacleSearch> _search;
    Inject<IncomeGeneratorFactory> _generators;
};
}  // namespace

CONTENT(TrickOrTreatAbility, BASE(BaseAbility), TriggerChancePerLevel, TrickOddsPerLevel, SupportedBoxTypes,
        DamageSecondsPerLevel, ProjectileCountPerLevel, EarnedSecondsPerLevel, DisplayValuePerLevel, ActivationCooldown)
CONTENT(TrickOrTreatProcessor)
