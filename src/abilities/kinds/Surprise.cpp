#include "abilities/kinds/Surprise.h"

#include <algorithm>
#include <cmath>

#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityPersistentListener.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "abilities/framework/ObstacleSearch.h"
#include "abilities/kinds/Blizzard.h"
#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "core/util/Numbers.h"
#include "core/util/Random.h"
#include "core/util/RandomPicks.h"
#include "engine/base/error.h"
#include "level/api/ObstacleMessages.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

namespace {
struct NewSurpriseTargetsEvent {
    std::vector<SurpriseTarget> Targets;  // all targets of one Wumble, newest first
};

bool IsObstacleReplaced(GridVector idPos, const std::vector<SurpriseTarget>& targets) {
    return std::ranges::find(targets, idPos, &SurpriseTarget::IdPos) != targets.end();
}

struct SurpriseAbilityResult : PositionalAbilityResult, IDamageTargetResult, IWumbleSpawnPositionResult {
    std::vector<std::pair<SurpriseTarget, Vec3>> Targets;

    int TargetCount() const override { return int(Targets.size()); }
    Vec3 GetSourcePosition() const override { return WorldPosition; }
    Vec3 GetTargetPosition(int index) const override { return Targets.at(size_t(index)).second; }
    Json GetAbilityData() const override {
        Json data = Json::object();
        data.set("Targets", TargetCount());
        return data;
    }
};

class SurpriseProcessor : public TypedAbilityProcessor<SurpriseAbility, SurpriseAbilityResult,
                                                       IncomeGeneratorActivatedEvent, SurpriseLevelData> {
    // Also accepts a context of the wrong type, so that GatherAbilityResults throws an error.
    bool CanActivate(const ITriggerContext* context, int) override {
        const auto* cause = dynamic_cast<const EventTriggerContext<IncomeGeneratorActivatedEvent>*>(context);
        return !cause || !GetPossibleTargets(cause->Event.incomeGeneratorInstance->IdPos()).empty();
    }
    void ReportWrongContext(const std::string& text) const override { throw Error(text); }

    std::shared_ptr<SurpriseAbilityResult> Gather(const IncomeGeneratorActivatedEvent& activation, int level) override {
        const IncomeGeneratorInstance& generator = *activation.incomeGeneratorInstance;
        const double mean = _abilityData->ObstacleReplaceCount.GetValues(level), sure = std::floor(mean);
        const int count = Truncate<int>(sure) + (GameRandom->NextFloat() < mean - sure);
        const auto result = std::make_shared<SurpriseAbilityResult>();
        for (const ObstacleInstance* obstacle : TakeRandom(GetPossibleTargets(generator.IdPos()), count)) {
            if (const auto* row = GetDropTableItem(_abilityData->ObstacleItemDropTable.dropTableItems, *GameRandom))
                result->Targets.push_back({{obstacle->IdPos(), row->RewardType}, obstacle->ModelWorldPosition()});
        }
        result->WorldPosition = AbilityEffects::HousePositionOf(generator);
        result->WumbleSpawnPosition = {0, 1, 0};
        return result;
    }

    void Resolve(SurpriseAbilityResult& result) override {
        std::vector<SurpriseTarget>& stored = _levelData->TargetPositions;
        auto place = stored.begin();
        for (const auto& [target, position] : result.Targets) place = stored.insert(place, target) + 1;
        publish(NewSurpriseTargetsEvent{stored});
    }

    std::vector<ObstacleInstance*> GetPossibleTargets(GridVector startingPosition) const {
        const auto isObstacleTargetable = [this](const ObstacleInstance& obstacle) {
            return !obstacle.HasFlag(BlizzardAbility::TargetObstacleFlag) &&
                   obstacle.OccupyingGridPositions().size() == 1 &&
                   MaskHolds(_abilityData->SupportedObstacleRewardsMask, obstacle.RewardType) &&
                   !IsObstacleReplaced(obstacle.IdPos(), _levelData->TargetPositions);
        };
        return _search->Find({.From = startingPosition,
                              .In = TargetQuery::Sections::Own,
                              .Reached = TargetQuery::Reach::Any,
                              .Ordered = TargetQuery::Order::AsListed,
                              .Accept = isObstacleTargetable});
    }

    Inject<ObstacleSearch> _search;
};

// Turns the obstacles that are listed in the save into presents, with new models and rewards.
class SurprisePersistentListener : public TypedAbilityPersistentListener<SurpriseAbility, SurpriseLevelData> {
public:
    SurprisePersistentListener() {
        on(&SurprisePersistentListener::RequestObjectVisuals);
        on([this](const NewSurpriseTargetsEvent& added) { RefreshModelsAndApplyReward(added.Targets); });
        on(&SurprisePersistentListener::ObstacleDestroyedCallback);
    }

private:
    void OnAbilitySaveDataUpdate() override {
        for (const auto& [instanceId, record] : _abilitySaveData) RefreshModelsAndApplyReward(record->TargetPositions);
    }

    void RefreshModelsAndApplyReward(const std::vector<SurpriseTarget>& targets) const {
        for (const SurpriseTarget& target : targets) {
            ObstacleInstance* obstacle = _obstacleFactory->TryGetAtPosition(target.IdPos);
            if (!obstacle) continue;
            obstacle->RewardType = target.RewardType;
            if (obstacle->Model()) obstacle->Model()->RefreshVisualModels();
        }
    }

    bool IsPositionReplaced(GridVector idPos) const {
        return std::ranges::any_of(_abilitySaveData, [&](const auto& entry) {
            return IsObstacleReplaced(idPos, entry.second->TargetPositions);
        });
    }

    void RequestObjectVisuals(const RequestObstacleVisualsEvent& request) {
        if (!IsPositionReplaced(request.IdPos)) return;
        _settings.Answer(request, _obstacleFactory->TryGetAtPosition(request.IdPos), _abilityData->SystemPriority,
                         "SurprisePersistentListener");
    }

    void ObstacleDestroyedCallback(const ObstacleDestroyedEvent& broken) {
        if (!IsPositionReplaced(broken.idPos)) return;
        for (const auto& [instanceId, record] : _abilitySaveData)
            std::erase_if(record->TargetPositions, [&](const auto& target) { return target.IdPos == broken.idPos; });
        run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.TargetDestroyParticles, *_scope,
                                                     broken.idPos.ToVec3XZ()));
    }

    Inject<Scope> _scope;
    Inject<ObstacleFactory> _obstacleFactory;
    const SurpriseSequenceSettings& _settings =
        Inject<ConfigService>()->GetDynamicConfigOrEmpty<SurpriseSequenceSettings>();
};
}  // namespace

CONTENT(SurpriseAbility, BASE(BaseAbility), ObstacleReplaceCount, SupportedObstacleRewardsMask, SystemPriority,
        ObstacleItemDropTable)
CONTENT(SurpriseSequenceSettings, BASE(ObstacleLookSettings))
CONTENT(SurpriseProcessor)
CONTENT(SurprisePersistentListener)

std::string SurpriseAbility::GetScalableDisplayValue(int level) const {
    return "x" + ForPlayers(ToPatternString(ObstacleReplaceCount.GetValues(level), "0.#"));
}

void SurpriseAbility::Loaded(const Json& json, FieldReader& reader) {
    BaseAbility::Loaded(json, reader);
    if (std::ranges::none_of(ObstacleItemDropTable.dropTableItems, [](const auto& row) { return row.Weight > 0; }))
        reader.error(json, "its ObstacleItemDropTable needs a row with a weight above 0");
}
