#include "abilities/kinds/splash/Splash.h"

#include "abilities/api/AbilityMessages.h"
#include "abilities/displays/VisualisationHandlers.h"
#include "abilities/framework/AbilityProcessor.h"
#include "abilities/framework/AbilityValues.h"
#include "abilities/framework/ObstacleSearch.h"
#include "engine/base/log.h"
#include "level/api/LevelObjectRequests.h"
#include "level/obstacles/ObstacleFactory.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

namespace {
struct SplashAbilityResult : PositionalAbilityResult {
    struct Allocation {
        GridVector IdPos;
        double Damage = 0;
        FIELDS("idPos", IdPos, "damage", Damage)
    };
    GridVector TargetPos;
    std::vector<Allocation> DamageAllocation;
    FIELDS(TargetPos, DamageAllocation)

    Json GetAbilityData() const override { return toJson(*this); }
};

class SplashProcessor
    : public TypedAbilityProcessor<SplashAbility, SplashAbilityResult, TriggerSplashEvent, SplashLevelData> {
    bool CanActivateOn(const TriggerSplashEvent& splash, int) override {
        return !_isUnderWay && _levelData->TargetPos == splash.TargetPos && IsDugOut(splash.TargetPos, *_obstacles);
    }

    std::shared_ptr<SplashAbilityResult> Gather(const TriggerSplashEvent& splash, int level) override {
        const GridVector cell = splash.TargetPos;
        const double damage = MaxHealthAt(cell) * _abilityData->TargetDamagePercentagePerLevel.GetValues(level);
        const auto result = std::make_shared<SplashAbilityResult>();
        result->TargetPos = cell;
        result->WorldPosition = cell.ToVec3XZ();
        for (const ObstacleInstance* obstacle : TargetsAround(cell))
            result->DamageAllocation.push_back({obstacle->IdPos(), damage});
        return result;
    }
    void OnTriggered(SplashAbilityResult&) override { _isUnderWay = true; }

    void Resolve(SplashAbilityResult& result) override {
        _isUnderWay = false;
        for (const auto& [cell, damage] : result.DamageAllocation) {
            if (ObstacleInstance* obstacle = _obstacles->TryGetAtPosition(cell))
                obstacle->ForceApplyDamage(damage);
            else
                logInfo("[{}] Unable to find the obstacle at position {} when applying damage", Name(),
                        cell.ToString());
        }
        run(DryPuddle(_levelData->TargetPos));  // the puddle may have moved since the ability was triggered
    }
    // Redraws the cell without the puddle. Waits a frame, so that SplashPersistentListener can choose the next target
    // first.
    Task<> DryPuddle(GridVector cell) {
        co_await nextFrame();
        publish(RefreshLevelObjectEvent{cell});
    }

    double MaxHealthAt(GridVector cell) const {
        const ObstacleInstance* broken = _obstacles->TryGetAtPositionIncludingDestroyedObstacles(cell);
        return broken ? broken->MaxHealth : _obstacles->GetLowestObstacleHealth();
    }
    // Returns the obstacles next to the cell, or the nearest obstacle if there are none.
    std::vector<ObstacleInstance*> TargetsAround(GridVector cell) const {
        std::vector<ObstacleInstance*> targets;
        for (const GridVector side : SplashAbility::ADJACENT_LOCATIONS) {
            ObstacleInstance* neighbour = _obstacles->TryGetAtPosition(cell + side);
            if (neighbour && neighbour->IsTargetable()) targets.push_back(neighbour);
        }
        if (!targets.empty()) return targets;
        targets = _search->Find({.From = cell, .Ordered = TargetQuery::Order::NearestThenWeakest});
        if (!targets.empty()) targets.resize(1);
        return targets;
    }

    Inject<ObstacleFactory> _obstacles;
    Inject<ObstacleSearch> _search;
    bool _isUnderWay = false;  // true between the trigger and the splash; further triggers are ignored
};

class SplashPfxHandler : public IVisualisationPfxHandler {
    PriorityRanking Priority() const override { return PriorityRanking::High; }
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return PriorityRanking::Low; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return display.ResultAs<SplashAbilityResult>();
    }
    Task<> DisplaySequenceAsync(DisplayedAbility display, bool) override {
        display.Result->AddResolver(callback(&SplashPfxHandler::Splatter));
        co_return;
    }

    void Splatter(AbilityResult& resolved) {
        const auto& splash = static_cast<SplashAbilityResult&>(resolved);
        run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.SourceParticles, *_scope, splash.WorldPosition));
        for (const SplashAbilityResult::Allocation& hit : splash.DamageAllocation)
            run(AddressablePFXFactory::AsyncPlayPfxAsset(_settings.TargetParticles, *_scope, hit.IdPos.ToVec3XZ()));
    }

    Inject<Scope> _scope;
    const SplashSequenceSettings& _settings = SettingsOf<SplashSequenceSettings>();
};
}  // namespace

CONTENT(SplashAbility, BASE(BaseAbility), TargetDamagePercentagePerLevel, SupportedObstacleRewardsMask,
        SelectorRowOffset, SystemPriority, VisualModelAddress)
CONTENT(SplashProcessor)
CONTENT(SplashSequenceSettings, _preLoadPfx, SourceParticles, TargetParticles, WaitingParticles, AppearParticles,
        DisappearAppearParticles, SequenceCompleteSignal, WaitingOffset, WaitingAnimTrigger,
        ObstacleDestroyedAnimTrigger, AnimationSequenceTimeoutDuration)
CONTENT(SplashPfxHandler)

std::string SplashAbility::GetScalableDisplayValue(int level) const {
    return PercentageAtLevel(TargetDamagePercentagePerLevel, level);
}

bool IsDugOut(GridVector cell, const ObstacleFactory& obstacles) {
    const ObstacleInstance* obstacle = obstacles.TryGetAtPositionIncludingDestroyedObstacles(cell);
    return !obstacle || obstacles.IsObstacleDestroyed(obstacle->IdPos());
}

void SplashSequenceSettings::PreLoad() {
    if (!_preLoadPfx) return;
    for (const AssetReference* effect : {&SourceParticles, &TargetParticles, &WaitingParticles})
        AddressableFactory::PreLoadAsset(*effect);
}

void SplashSequenceSettings::Loaded(const Json& json, FieldReader& reader) {
    if (!WaitingParticles.IsSet()) reader.error(json, "there are no WaitingParticles");
}
