#include "level/markers/PlacementHighlightController.h"

#include <algorithm>
#include <utility>

#include "core/config/ConfigService.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/WorkerMessages.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGridShape.h"
#include "level/layout/LevelKit.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/workers/Crew.h"
#include "level/workers/WorkerInstanceBase.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/visuals/LevelThemeVisuals.h"

PlacementHighlightController::PlacementHighlightController() {
    const auto* levels = _configService->GetDynamicConfig<LevelLayoutSet>();
    if (levels && levels->VisualLayout)
        _tile = levels->VisualLayout->GetPlacementHighlightVisual().PlacementHighlighVisualID;
    on(&PlacementHighlightController::ShowPlacementHighlight);
    on([this](const WorkerReleasedFromPlayerTouchEvent&) { HidePlacementHighlight(); });
}

void PlacementHighlightController::ShowPlacementHighlight(const WorkerPickedUpByPlayerEvent& held) {
    HidePlacementHighlight();
    const WorkerInstanceBase* worker = _crew->TryGetMember(held.WorkerId, held.WorkerType);
    SceneObject* container = _levelKit->PlacementHighlightContainer.get();
    if (_tile.empty() || !container) return;
    for (const GridVector cell : FindWorkPlaces(worker ? std::optional(worker->Pos()) : std::nullopt)) {
        const Vec3 place = container->position() + cell.ToVec3XZ();
        _tiles.push_back(AddressableFactory::GetPooledAsset(_tile, *_scope, container, place));
    }
}

std::vector<GridVector> PlacementHighlightController::FindWorkPlaces(std::optional<GridVector> heldPos) const {
    std::vector<GridVector> places;
    for (const ObstacleInstance* obstacle : _obstacleFactory->RemainingObstaclesByList()) {
        if (!obstacle->IsTargetable()) continue;
        for (const GridVector cell : obstacle->OccupyingGridPositions()) {
            for (const GridVector side : LevelGridShape::ADJACENT_SEARCH_DIRECTIONS) {
                const GridVector place = cell + side;
                const bool isTaken = place != heldPos && _gridStateInfoProvider->TryGetMarkerAt(place);
                if (isTaken || !_gridStateInfoProvider->IsClearPathBetweenGridPositions(cell, place)) continue;
                if (std::ranges::find(places, place) == places.end()) places.push_back(place);
            }
        }
    }
    return places;
}

void PlacementHighlightController::HidePlacementHighlight() {
    for (const Ref<DynamicMonoManager>& tile : std::exchange(_tiles, {}))
        AddressableFactory::ReturnPooledAsset(tile.get());
}
