#include "level/gates/FogService.h"

#include "core/config/ConfigService.h"
#include "engine/animation/animator.h"
#include "engine/scene/template.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/MiningGameMessages.h"
#include "level/gates/GateFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/layout/LevelKit.h"
#include "level/layout/LevelLayout.h"
#include "level/layout/LevelScenery.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/api/WorldUIMessages.h"
#include "presentation/assets/AddressableFactory.h"

static constexpr double secondsToLift = 1.6;

FogService::FogService() {
    on(&FogService::OnLevelStarted);
    on([this](const ArrivedInNextLevelEvent&) { run(Arrive()); });
    on([this](const GateOpenedEvent& gate) {
        if (gate.IsFinalGate && gate.PlayTransition)
            run(LiftFog());
        else
            PlaceFog();
    });
}

static LevelScenery::Landmark NextLandmark(const LevelLayoutSet& levels, const LevelLayout& level) {
    if (levels.IsLastLevel(level.Id()) && !levels.LastLandmark.empty()) return {levels.LastLandmark};
    const LevelLayout* next = levels.GetLevel(levels.GetNextLevelId(level.Id()));
    return LevelScenery::LandmarkOf((next ? *next : level).BackgroundAddressableId);
}

void FogService::OnLevelStarted(const LevelStartedEvent& level) {
    const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>();
    const LevelLayout* layout = levels.GetLevel(level.levelId);
    if (!layout || !layout->UsesFog) return;
    _fog = AddressableFactory::GetPooledAsset(layout->FogToUse, *_scope);
    _scenery = _levelKit->Background->getBelow<LevelScenery>();
    const GateInstance* last = LastGate();
    if (_scenery) _scenery->ColourFog(_fog->object());
    if (_scenery && last) _scenery->ShowSky(last->ModelWorldPosition(), NextLandmark(levels, *layout));
    PlaceFog();
}

const GateInstance* FogService::LastGate() const {
    const std::vector<GridVector>& gates = _levelGridState->AllGatePositions();
    return gates.empty() ? nullptr : _gateFactory->TryGetGateAtPosition(gates.back());
}

void FogService::PlaceFog() {
    if (!_fog || !_fog->object().activeInHierarchy()) return;
    if (_levelGridState->TotalGatesOpened() == int(_levelGridState->AllGatePositions().size())) return ForceHideFog();
    const GateInstance* last = LastGate();
    if (!last) return;
    const Vec3 place = last->ModelWorldPosition();
    publish(UpdateWorldUIVisuabilityEvent{.AllowedViewZPos = place.z + 1});
    _fog->object().setPosition(place);
}

// The camera comes from the land's own landmark above the clouds, as the player has seen it from the level before. They
// stand above what is seen from the base, and in front of all that the level has there.
Task<> FogService::Arrive() {
    if (!_scenery) co_return;
    constexpr float row = 25, middle = 6, nearer = 8;
    constexpr double secondsDown = 2;
    const Vec3 towardsCamera{0, 0.766f, -0.643f};
    SceneObject& sky = _scenery->ShowSky(Vec3{3, 0, row} + towardsCamera * nearer, _scenery->OwnLandmark());
    _scenery->ColourFog(spawn("levels/lands/Fog", *_scope, &sky));
    publish(UpdateWorldUIVisuabilityEvent{.AllowedViewZPos = 0});  // no sign flies past, under an impatient finger
    publish(DescendToBaseEvent{.FromRow = row + middle, .Seconds = secondsDown});
    co_await seconds(secondsDown);
    sky.destroy();
    PlaceFog();
}

// Before the player's eyes.
Task<> FogService::LiftFog() {
    if (auto* clouds = _fog ? _fog->GetReference<Animator>() : nullptr) {
        publish(UpdateWorldUIVisuabilityEvent{.ForceShow = true});
        clouds->setTrigger("Lift");
        co_await seconds(secondsToLift);
    }
    ForceHideFog();
}

void FogService::ForceHideFog() {
    publish(UpdateWorldUIVisuabilityEvent{.ForceShow = true});
    if (_fog) _fog->object().setActive(false);
}
