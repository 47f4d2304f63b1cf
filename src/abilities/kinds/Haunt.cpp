// Haunt: a ghost hovers over the newest building. When that building reaches a milestone, the ghost fires wisps at
// obstacles.

#include <algorithm>
#include <numeric>

#include "abilities/api/AbilityMessages.h"
#include "abilities/api/CampaignAbilityVisualiserSettings.h"
#include "abilities/framework/AbilityEffects.h"
#include "abilities/framework/AbilityPersistentListener.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "abilities/framework/ModelCache.h"
#include "abilities/framework/ObstacleSearch.h"
#include "core/config/ConfigService.h"
#include "core/util/Random.h"
#include "engine/animation/tween.h"
#include "engine/base/log.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/grid/LevelGridShape.h"
#include "level/obstacles/ObstacleInstance.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

namespace {
struct HauntAbility : BaseAbility {
    ValuesPerLevel DamageDurationPerLevel;   // damage of each wisp, as a multiple of the strongest worker's DPS
    ValuesPerLevel ProjectileCountPerLevel;  // maximum number of wisps per milestone; each targets a different obstacle
    float SecondsBetweenPopups = 180;

    std::string GetScalableDisplayValue(int level) const override {
        return DurationAtLevel(DamageDurationPerLevel, level, ScaledStatDisplayFormat);
    }
};

struct HauntAbilityResult : DamageTargetsResult {
    GridVector HauntFactory;

    Json GetAbilityData() const override {
        Json data = Json::object();
        data.set("HauntFactory", toJson(HauntFactory));
        data.set("Targets", TargetsData());
        data.set("TargetCount", TargetCount());
        return data;
    }
};

class HauntProcessor
    : public TypedAbilityProcessor<HauntAbility, HauntAbilityResult, IncomeGeneratorUpgradedEvent, HauntLevelData> {
    bool CanActivateOn(const IncomeGeneratorUpgradedEvent& upgrade, int) override {
        return upgrade.incomeGeneratorInstance && upgrade.hasReachedMilestone &&
               upgrade.incomeGeneratorInstance->IdPos() == _levelData->IncomeGeneratorHaunted &&
               !GetPossibleTargets(_levelData->IncomeGeneratorHaunted).empty();
    }

    std::shared_ptr<HauntAbilityResult> Gather(const IncomeGeneratorUpgradedEvent&, int level) override {
        const IncomeGeneratorInstance* haunted = _generators->TryGetInstanceWithID(_levelData->IncomeGeneratorHaunted);
        if (!haunted) return nullptr;
        const double damage = _abilityData->DamageDurationPerLevel.GetValues(level) * _effects->GetHighestDpsValue();
        const int count = CountAtLevel(_abilityData->ProjectileCountPerLevel, level);
        const auto result = std::make_shared<HauntAbilityResult>();
        for (const ObstacleInstance* obstacle : GetPossibleTargets(haunted->IdPos())) {
            if (result->TargetCount() >= count) break;
            _activeProjectiles[obstacle->IdPos()].push_back(damage);
            result->Targets.emplace_back(*obstacle, damage);
        }
        if (result->Targets.empty()) return nullptr;
        result->WorldPosition = haunted->ModelWorldPosition();
        result->HauntFactory = haunted->IdPos();
        result->ActivationCustomCooldownTime = _abilityData->SecondsBetweenPopups;
        return result;
    }

    void Resolve(HauntAbilityResult& result) override {
        for (const ObstacleHit& hit : result.Targets) {
            std::vector<double>& flying = _activeProjectiles[hit.IdPos];
            if (!flying.empty()) flying.erase(flying.begin());
            if (flying.empty()) _activeProjectiles.erase(hit.IdPos);
        }
        _effects->ApplyDamage(result.Targets, "HauntProcessor");
    }

    std::vector<ObstacleInstance*> GetPossibleTargets(GridVector startingCell) const {
        const auto outlastsWisps = [this](const ObstacleInstance& obstacle) {
            const auto flying = _activeProjectiles.find(obstacle.IdPos());
            return flying == _activeProjectiles.end() ||
                   obstacle.HealthLeft() > std::accumulate(flying->second.begin(), flying->second.end(), 0.0);
        };
        return _search->Find({.From = startingCell,
                              .FallbackWorkerCell = GridVector{0, LevelGridShape::FirstRow},
                              .Accept = outlastsWisps});
    }

    Inject<AbilityEffects> _effects;
    Inject<ObstacleSearch> _search;
    Inject<IncomeGeneratorFactory> _generators;
    std::map<GridVector, std::vector<double>> _activeProjectiles;  // damage of each wisp in flight, by target cell
};

struct HauntSequenceSettings : AbilityVisualiserSettings {
    bool _preLoadPfx = true;
    AssetReference AppearParticles, DisappearAppearParticles;
    AssetReference FactoryHauntParticle;  // the effect that stays on the haunted building
    // Position of FactoryHauntParticle: x and z relative to the product on display, y above the ground.
    Vec3 HauntParticleOffset;
    Vec3 ModelDisplayOffset{0, 1.5f, 0.5f};           // the ghost's offset from the building
    Vec3 MinHauntPosition, MaxHauntPosition;          // bounds of the ghost's movement, relative to ModelDisplayOffset
    std::string AnimatorPropertyIsFlying = "Flying";  // animator trigger for the ghost's flight
    std::vector<ElementId> abilityVisualIDs;          // Wumbles whose popups and animations hide the ghost

    void PreLoad() override {
        if (!_preLoadPfx) return;
        AddressableFactory::PreLoadAsset(AppearParticles);
        AddressableFactory::PreLoadAsset(DisappearAppearParticles);
    }
};

// Moves the ghost to the most recently activated building.
class HauntPersistentListener : public TypedAbilityPersistentListener<HauntAbility, HauntLevelData> {
public:
    HauntPersistentListener();

private:
    void OnAbilitySaveDataUpdate() override;
    Task<> WaitToSetNewHaunt();
    void SetNewHaunt(GridVector cell);

    void UpdateVisualiserElements();
    Task<> UpdateVisualiserElementsAsync();
    void LoadGhost(int64_t instanceId, Vec3 place);
    void MarkBuilding(IncomeGeneratorModel& building);
    Task<> Wander(Vec3 centre);
    void ToggleMetaWumble(bool show);
    void ShowGhostUnlessAway();

    Inject<Scope> _scope;
    Inject<IncomeGeneratorFactory> _generators;
    Inject<ModelCache> _modelCache;
    const HauntSequenceSettings& _settings = Inject<ConfigService>()->GetDynamicConfigOrEmpty<HauntSequenceSettings>();
    Saved<HauntLevelData> _hauntLevelData;  // the record with the highest key in _abilitySaveData
    std::map<int64_t, ModelClaim> _visualElements;
    ModelClaim _ghost;  // the most recently loaded model in _visualElements
    PooledInstance _hauntParticle;
    int _displaysUnderWay = 0;
    Task<> _waiting, _update, _wandering;
    Motion _turn, _drift;
};

HauntPersistentListener::HauntPersistentListener() {
    on([this](const IncomeGeneratorStateChangedEvent& change) {
        if (change.newState == IncomeGeneratorStates::Active) SetNewHaunt(change.incomeGeneratorInstance->IdPos());
    });
    on([this](const AbilityVisualisationStateUpdatedEvent& display) {
        if (std::ranges::count(_settings.abilityVisualIDs, display.HolderId) > 0)
            ToggleMetaWumble(display.State == VisualisationState::Finishing);
    });
}

void HauntPersistentListener::OnAbilitySaveDataUpdate() {
    if (_abilitySaveData.empty()) return;
    _hauntLevelData = _abilitySaveData.rbegin()->second;
    if (_hauntLevelData->IncomeGeneratorHaunted == GridVector())
        _waiting = WaitToSetNewHaunt();
    else
        UpdateVisualiserElements();
}

Task<> HauntPersistentListener::WaitToSetNewHaunt() {
    SetNewHaunt(co_await _generators->FurthestActiveIncomeGenerator());
}

void HauntPersistentListener::SetNewHaunt(GridVector cell) {
    if (!_hauntLevelData) return;
    _hauntLevelData->IncomeGeneratorHaunted = cell;
    UpdateVisualiserElements();
}

void HauntPersistentListener::UpdateVisualiserElements() {
    _wandering.cancel();
    _update.cancel();
    _update = UpdateVisualiserElementsAsync();
}

Task<> HauntPersistentListener::UpdateVisualiserElementsAsync() {
    for (const auto records = _abilitySaveData; const auto& entry : records) {
        const IncomeGeneratorInstance* haunted =
            _generators->TryGetInstanceWithID(entry.second->IncomeGeneratorHaunted);
        if (!haunted) co_return;
        if (!haunted->Model()) co_await until([&] { return haunted->Model() != nullptr; });
        if (!_visualElements.contains(entry.first)) LoadGhost(entry.first, haunted->ModelWorldPosition());
        if (!_visualElements.contains(entry.first)) continue;
        MarkBuilding(*haunted->Model());
        _wandering = Wander(haunted->ModelWorldPosition() + _settings.ModelDisplayOffset);
    }
}

void HauntPersistentListener::LoadGhost(int64_t instanceId, Vec3 place) {
    const ModelClaim model = _modelCache->LoadModel(HolderOfInstance(instanceId));
    if (!model)
        return logError("[HauntPersistentListener] Unable to load the model for displaying {}",
                        HolderOfInstance(instanceId).ToString());
    _ghost = _visualElements[instanceId] = model;
    model->Visual->object().setPosition(place);
    ShowGhostUnlessAway();
}

void HauntPersistentListener::MarkBuilding(IncomeGeneratorModel& building) {
    if (!_hauntParticle && _settings.FactoryHauntParticle.IsSet())
        _hauntParticle =
            PooledInstance(AddressableFactory::GetPooledAsset(_settings.FactoryHauntParticle.Address, *_scope));
    if (!_hauntParticle) return;
    const Vec3 sweet = building.GetJubblePosition();
    _hauntParticle->object().setParent(&building.object());
    _hauntParticle->object().setPosition(Vec3{sweet.x, 0, sweet.z} + _settings.HauntParticleOffset);
}

Task<> HauntPersistentListener::Wander(Vec3 centre) {
    constexpr double turnSeconds = 2, driftSeconds = 4;
    const Vec3 low = centre + _settings.MinHauntPosition, high = centre + _settings.MaxHauntPosition;
    const Ref<SceneObject> ghost = &_ghost->Visual->object();
    while (ghost) {
        const Vec3 goal{LooksRandom->Range(low.x, high.x), LooksRandom->Range(low.y, high.y),
                        LooksRandom->Range(low.z, high.z)};
        const Vec3 offset = goal - ghost->position();
        // Face the camera, turned up to 45° towards the goal: the ghost's back is just a plain sheet.
        const Quat before = ghost->rotation(), after = FacingAlong({offset.x, 0, -length(offset)});
        _turn.stop();
        _turn = tween(*this, {turnSeconds}, 0.f, 1.f, [=](float share) {
            if (ghost) ghost->setRotation(slerp(before, after, share));
        });
        _drift.stop();
        _drift = tween(*this, {driftSeconds}, ghost->position(), goal, [ghost](Vec3 place) {
            if (ghost) ghost->setPosition(place);
        });
        co_await seconds(driftSeconds);
    }
}

void HauntPersistentListener::ToggleMetaWumble(bool show) {
    _displaysUnderWay = std::max(0, _displaysUnderWay + (show ? -1 : 1));
    if (!_ghost || _displaysUnderWay != (show ? 0 : 1)) return;
    run(AddressablePFXFactory::AsyncPlayPfxAsset(show ? _settings.AppearParticles : _settings.DisappearAppearParticles,
                                                 *_scope, _ghost->Visual->object().position()));
    ShowGhostUnlessAway();
}

void HauntPersistentListener::ShowGhostUnlessAway() {
    _ghost->Visual->object().setActive(_displaysUnderWay == 0);
    if (_displaysUnderWay == 0) _ghost->Animator.TriggerAnimation(NameHash(_settings.AnimatorPropertyIsFlying));
}
}  // namespace

CONTENT(HauntAbility, BASE(BaseAbility), DamageDurationPerLevel, ProjectileCountPerLevel, SecondsBetweenPopups)
CONTENT(HauntProcessor)
CONTENT(HauntSequenceSettings, _preLoadPfx, AppearParticles, DisappearAppearParticles, FactoryHauntParticle,
        HauntParticleOffset, ModelDisplayOffset, MinHauntPosition, MaxHauntPosition, AnimatorPropertyIsFlying,
        abilityVisualIDs)
CONTENT(HauntPersistentListener)
