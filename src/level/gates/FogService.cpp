#include "level/gates/FogService.h"

#include "core/config/ConfigService.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/MiningGameMessages.h"
#include "level/gates/GateFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/layout/LevelLayout.h"
#include "presentation/api/WorldUIMessages.h"
#include "presentation/assets/AddressableFactory.h"

FogService::FogService() {
    on(&FogService::OnLevelStarted);
    on([this](const GateOpenedEvent&) { PlaceFog(); });
}

void FogService::OnLevelStarted(const LevelStartedEvent& level) {
    const LevelLayout* layout = _configService->NeedDynamicConfig<LevelLayoutSet>().GetLevel(level.levelId);
    if (!layout || !layout->UsesFog) return;
    _fog = AddressableFactory::GetPooledAsset(layout->FogToUse, *_scope);
    PlaceFog();
}

void FogService::PlaceFog() {
    if (!_fog || !_fog->object().activeInHierarchy()) return;
    const std::vector<GridVector>& gates = _levelGridState->AllGatePositions();
    if (_levelGridState->TotalGatesOpened() == int(gates.size())) return ForceHideFog();
    const GateInstance* deepest = _gateFactory->TryGetGateAtPosition(gates.back());
    if (!deepest) return;
    const Vec3 place = deepest->ModelWorldPosition();
    publish(UpdateWorldUIVisuabilityEvent{.AllowedViewZPos = place.z + 1});
    _fog->object().setPosition(place);
}

void FogService::ForceHideFog() {
    publish(UpdateWorldUIVisuabilityEvent{.ForceShow = true});
    if (_fog) _fog->object().setActive(false);
}
