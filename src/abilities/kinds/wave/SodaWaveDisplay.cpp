// The visuals of the Soda Wave ability: the wave animation and its haptics.

#include <algorithm>
#include <optional>

#include "abilities/displays/VisualisationHandlers.h"
#include "abilities/kinds/wave/SodaWave.h"
#include "abilities/kinds/wave/SodaWaveVisualsObject.h"
#include "core/save/CampaignProgress.h"
#include "core/util/Numbers.h"
#include "core/util/Random.h"
#include "engine/base/log.h"
#include "level/api/IWorker.h"
#include "level/gates/GateFactory.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGridShape.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleUtility.h"
#include "presentation/assets/PooledInstance.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/haptics/HapticsService.h"
#include "presentation/input/InputService.h"

ENUM(GridElementType, None = 0, Obstacles = 1, Workers = 2, Blockers = 4, All = -1)
FLAGS(GridElementType)

namespace {
struct SodaWaveSequenceSettings : AbilityVisualiserSettings {
    AssetReference VisualsPrefab;  // must have a SodaWaveVisualsObject
    AssetReference HitPfxPrefab, DestroyPfxPrefab;
    float ScaleFactor = 0.1f;            // z scale of the wave's model, per row that the wave covers
    bool ScaleWaveToFurthestHit = true;  // if false, the wave always rolls up to the next gate
    float MinShapeValue = 5, MaxShapeValue = 12;
    float ObstacleRadiusMultiplier = 1.5f;
    GridElementType VisualisedObstacles = GridElementType::All;  // types of objects that the soda flows around
    bool RefreshObstaclesOnDestroy = true;
    ImpactFeedbackStyle DestroyedHapticPattern = ImpactFeedbackStyle::Heavy;
    ImpactFeedbackStyle DamagedHapticPattern = ImpactFeedbackStyle::Light;

    void PreLoad() override {
        for (const AssetReference* each : {&VisualsPrefab, &HitPfxPrefab, &DestroyPfxPrefab})
            AddressableFactory::PreLoadAsset(*each);
    }
};

// Plays the wave animation, and applies the damage to each obstacle when the crest reaches its row. Blocks input until
// the crest has reached its end position.
class SodaWaveAnimationHandler : public IVisualisationAnimationHandler {
public:
    PriorityRanking Priority() const override { return PriorityRanking::High; }
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return PriorityRanking::High; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return display.ResultAs<SodaWaveAbilityResult>();
    }
    Task<> DisplaySequenceAsync(DisplayedAbility display, bool canResolve) override;

private:
    SodaWaveDamageWaveEvent StrikeUpTo(int row, SodaWaveAbilityResult& result);
    std::vector<VisualObstacle> GatherVisualObstacles(int start, int end) const;

    Inject<Scope> _scope;
    Inject<ConfigService> _configService;
    Inject<CampaignProgress> _campaignProgress;
    Inject<ObstacleFactory> _obstacleFactory;
    Inject<GateFactory> _gateFactory;
    Inject<IGridStateInfoProvider> _grid;
    const SodaWaveSequenceSettings& _settings = SettingsOf<SodaWaveSequenceSettings>();
};

Task<> SodaWaveAnimationHandler::DisplaySequenceAsync(DisplayedAbility display, bool) {
    std::optional<TempBlockInput> block(std::in_place);
    SodaWaveAbilityResult& result = *display.ResultAs<SodaWaveAbilityResult>();
    const PooledInstance visual(AddressableFactory::GetPooledAsset(_settings.VisualsPrefab.Address, *_scope));
    const Ref<SodaWaveVisualsObject> wave = visual ? visual->GetReference<SodaWaveVisualsObject>() : nullptr;
    if (!wave) {
        logError(
            "[SodaWaveAnimationHandler] Unable to find the SodaWaveVisualsObject on the loaded visuals prefab, unable "
            "to display");
        co_return;
    }
    const int start = _grid->TotalGatesOpened() > 0 ? _grid->CurrentBasePositionZ() : LevelGridShape::FirstRow - 1;
    const int end = (_gateFactory->NextGate() ? _gateFactory->NextGate()->IdPos().z : start) + 1;
    const bool endsAtLastHit = _settings.ScaleWaveToFurthestHit && !result.DamageAllocation.empty();
    const float rows = float((endsAtLastHit ? result.DamageAllocation.back().IdPos.z + 1 : end) - start);

    SceneObject& object = visual->object();
    object.setPosition({LevelGridShape::Columns / 2.f, 0, float(start)});
    object.setRotation({});
    object.setLocalScale({object.localScale().x, object.localScale().y, _settings.ScaleFactor * rows});
    wave->RandomiseShapeSettings(LooksRandom->Range(_settings.MinShapeValue, _settings.MaxShapeValue));
    wave->SetVisualObstacles(GatherVisualObstacles(start, end));

    for (Task<> rolling = wave->PlayAnimationAsync(); rolling.running(); co_await nextFrame()) {
        if (wave->WavefrontProgression() >= 1) block.reset();
        const int front = start + Truncate<int>(RoundHalfEven(rows * wave->WavefrontProgression()));
        const SodaWaveDamageWaveEvent hits = StrikeUpTo(front, result);
        if (hits.DestroyedObstacles > 0 && _settings.RefreshObstaclesOnDestroy)
            wave->SetVisualObstacles(GatherVisualObstacles(start, end));
        if (hits.DestroyedObstacles + hits.DamagedObstacles > 0) publish(hits);
    }
}

SodaWaveDamageWaveEvent SodaWaveAnimationHandler::StrikeUpTo(int row, SodaWaveAbilityResult& result) {
    SodaWaveDamageWaveEvent hits;
    for (SodaWaveAbilityResult::Blow& blow : result.DamageAllocation) {
        if (blow.IsResolved || blow.IdPos.z > row) continue;
        ObstacleInstance* obstacle = result.Take(blow, *_obstacleFactory, "SodaWaveAnimationHandler");
        if (!obstacle) continue;
        const bool breaks = blow.Damage >= obstacle->HealthLeft();
        run(AddressablePFXFactory::AsyncPlayPfxAsset(breaks ? _settings.DestroyPfxPrefab : _settings.HitPfxPrefab,
                                                     *_scope, obstacle->ModelWorldPosition()));
        obstacle->ForceApplyDamage(blow.Damage);
        ++(obstacle->HasNoHealthRemaining() ? hits.DestroyedObstacles : hits.DamagedObstacles);
    }
    return hits;
}

std::vector<VisualObstacle> SodaWaveAnimationHandler::GatherVisualObstacles(int start, int end) const {
    std::vector<VisualObstacle> all;
    const auto add = [&](GridElementType type, GridVector idPos, GridVector size, int span) {
        if (!Contains(_settings.VisualisedObstacles, type) || idPos.z < start || idPos.z >= end) return;
        const VisualObstacle each{idPos.ToVec3XZ() + (size - GridVector{1, 1}).ToVec3XZ() / 2,
                                  float(span) * _settings.ObstacleRadiusMultiplier};
        if (std::ranges::find(all, each) == all.end()) all.push_back(each);
    };
    for (const ObstacleInstance* obstacle : _obstacleFactory->RemainingObstaclesByList()) {
        const GridVector size = obstacle->ObstacleLevelData.Size;
        if (!obstacle->HasNoHealthRemaining())
            add(GridElementType::Obstacles, obstacle->IdPos(), size, std::max(1, std::min(size.x, size.z) - 1));
    }
    for (const GridVector cell : GetAllWorkerPositions(_scope->all<IWorkerInfoProviderBase>()))
        add(GridElementType::Workers, cell, {1, 1}, 1);
    for (const GridObject& barrier :
         BlockedPositionUtility::GetCurrentLevelLayout(*_configService, *_campaignProgress).Barriers)
        add(GridElementType::Blockers, barrier.IdPos, barrier.Size, std::min(barrier.Size.x, barrier.Size.z));
    return all;
}

class SodaWaveHapticsHandler : public IVisualisationHapticsHandler {
    PriorityRanking Priority() const override { return PriorityRanking::High; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return display.ResultAs<SodaWaveAbilityResult>();
    }
    Task<> ProcessAbilityHapticsAsync(DisplayedAbility display) override {
        auto vibrate = [this](const SodaWaveDamageWaveEvent& hits) {
            const ImpactFeedbackStyle pattern = hits.DestroyedObstacles > 0 ? _settings.DestroyedHapticPattern
                                                : hits.DamagedObstacles > 0 ? _settings.DamagedHapticPattern
                                                                            : ImpactFeedbackStyle::None;
            if (pattern != ImpactFeedbackStyle::None) HapticsService::PlayHaptic(pattern);
        };
        const MessageListener<SodaWaveDamageWaveEvent, decltype(vibrate)> listening(vibrate);
        co_await until([&] { return display.Result->IsResolved(); });
    }

    const SodaWaveSequenceSettings& _settings = SettingsOf<SodaWaveSequenceSettings>();
};
}  // namespace

CONTENT(SodaWaveSequenceSettings, VisualsPrefab, HitPfxPrefab, DestroyPfxPrefab, ScaleFactor, ScaleWaveToFurthestHit,
        MinShapeValue, MaxShapeValue, ObstacleRadiusMultiplier, VisualisedObstacles, RefreshObstaclesOnDestroy,
        DestroyedHapticPattern, DamagedHapticPattern)
CONTENT(SodaWaveAnimationHandler)
CONTENT(SodaWaveHapticsHandler)
