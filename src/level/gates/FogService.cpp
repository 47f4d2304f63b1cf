#include "level/gates/FogService.h"

#include "core/config/ConfigService.h"
#include "engine/animation/animator.h"
#include "engine/scene/prefab.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/MiningGameMessages.h"
#include "level/gates/GateFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/layout/LevelKit.h"
#include "level/layout/LevelLayout.h"
#include "level/layout/LevelScenery.h"
#include "presentation/api/WorldUIMessages.h"
#include "presentation/assets/AddressableFactory.h"

FogService::FogService() {
    on(&FogService::OnLevelStarted);
    on([this](const GateOpenedEvent& gate) {
        if (gate.IsFinalGate && gate.PlayTransition)
            run(LiftFog());
        else
            PlaceFog();
    });
}

void FogService::OnLevelStarted(const LevelStartedEvent& level) {
    const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>();
    const LevelLayout* layout = levels.GetLevel(level.levelId);
    if (!layout || !layout->UsesFog) return;
    _fog = AddressableFactory::GetPooledAsset(layout->FogToUse, *_scope);
    const GateInstance* last = LastGate();
    if (const auto* scenery = _levelKit->Background->getBelow<LevelScenery>()) {
        scenery->ColourClouds(_fog->object());
        if (last)
            scenery->ShowSky(*_levelKit->Background, last->ModelWorldPosition(), Scenery::Behind(*layout, levels));
    }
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

// Plays the animation in which the clouds lift, and then hides the fog.
Task<> FogService::LiftFog() {
    constexpr double secondsToLift = 1.6;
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
