#include "abilities/kinds/Blizzard.h"

#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "abilities/framework/ObstacleSearch.h"
#include "engine/base/error.h"
#include "level/api/LevelObjectRequests.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/grid/IGridStateInfoProvider.h"

namespace {
struct BlizzardAbilityResult : DamageTargetsResult, IWumbleSpawnPositionResult {
    Json GetAbilityData() const override {
        Json data = Json::object();
        data.set("Targets", TargetCount());
        return data;
    }
};

class BlizzardProcessor
    : public TypedAbilityProcessor<BlizzardAbility, BlizzardAbilityResult, IncomeGeneratorActivatedEvent> {
    bool CanActivate(const ITriggerContext*, int) override { return !GetPossibleTargets().empty(); }
    void ReportWrongContext(const std::string& text) const override { throw Error(text); }

    std::shared_ptr<BlizzardAbilityResult> Gather(const IncomeGeneratorActivatedEvent& activation, int level) override {
        const IncomeGeneratorInstance& generator = *activation.incomeGeneratorInstance;
        const double damage = _effects->DpsOfNewWorker() * _abilityData->ObstacleMinutesDamage.GetValues(level);
        const auto result = std::make_shared<BlizzardAbilityResult>();
        for (const ObstacleInstance* obstacle : GetPossibleTargets()) result->Targets.emplace_back(*obstacle, damage);
        result->WumbleSpawnPosition = generator.ModelWorldPosition();
        result->WorldPosition = AbilityEffects::HousePositionOf(generator);
        return result;
    }
    void OnTriggered(BlizzardAbilityResult& result) override { FlagWhatBreaks<RequestAddObstacleFlag>(result); }
    void Resolve(BlizzardAbilityResult& result) override {
        _effects->ApplyDamage(result.Targets, "BlizzardAbilityResult");
        FlagWhatBreaks<RequestRemoveObstacleFlag>(result);
    }

    std::vector<ObstacleInstance*> GetPossibleTargets() const {
        return _search->Find({.In = TargetQuery::Sections::All,
                              .ExtraWorker = _gridState->TryGetAvailableSpawnLocation(),
                              .Ordered = TargetQuery::Order::AsListed});
    }
    template <class Request>
    static void FlagWhatBreaks(const BlizzardAbilityResult& result) {
        for (const ObstacleHit& hit : result.Targets) {
            if (hit.Breaks) publish(Request{hit.IdPos, BlizzardAbility::TargetObstacleFlag});
        }
    }

    Inject<AbilityEffects> _effects;
    Inject<ObstacleSearch> _search;
    Inject<IGridStateInfoProvider> _gridState;
};
}  // namespace

CONTENT(BlizzardAbility, BASE(BaseAbility), ObstacleMinutesDamage)
CONTENT(BlizzardProcessor)

std::string BlizzardAbility::GetScalableDisplayValue(int level) const {
    return DurationAtLevel(ObstacleMinutesDamage, level, ScaledStatDisplayFormat);
}
