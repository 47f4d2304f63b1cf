#include "level/markers/CrewVisibilityKeeper.h"

#include <algorithm>

#include "engine/canvas/rectangle.h"
#include "engine/canvas/screen.h"
#include "engine/canvas/touch.h"
#include "engine/world/world_view.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/IncomeGeneratorMessages.h"
#include "level/api/ObstacleMessages.h"
#include "level/api/PickupMessages.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/buildings/IncomeGeneratorModel.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/grid/LevelGridShape.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/UIInputBlocker.h"
#include "presentation/worldui/FloatingLayer.h"
#include "ui/TollmarkUIPanelService.h"

static constexpr double SecondsOfBoxes = 0.05;  // delay until the boxes have moved to the new base

CrewVisibilityKeeper::CrewVisibilityKeeper() {
    on([this](const MoveAllBoxesToNextCheckPointEvent&) { _following = FollowTheBase(); });
    on([this](const ObstacleDestroyedEvent& broken) {
        if (broken.idPos.z < _grid->CurrentBasePositionZ()) _following = FollowTheBase();
    });
    on([this](const IncomeGeneratorActivatedEvent& activated) {
        _steppingAside = StepAsideFor(activated.incomeGeneratorInstance);
    });
    on([this](const SpawnLevelChestEvent&) { _uncovering = UncoverPrizes(); });
    on([this](const StayedForRewardEvent&) { _uncovering = UncoverPrizes(); });
}

static bool isAtHand(const MovableMarkerInstanceBase& marker) { return marker.Model() && !marker.Model()->IsTouched(); }

Task<> CrewVisibilityKeeper::FollowTheBase() {
    co_await seconds(SecondsOfBoxes);
    for (int z = _grid->CurrentBasePositionZ() - 1; z >= LevelGridShape::FirstRow; --z) {
        for (int x = 0; x < LevelGridShape::Columns; ++x) {
            MovableMarkerInstanceBase* marker = _grid->TryGetMarkerAt({x, z});
            if (!marker || marker->TargetObstaclePos() || !isAtHand(*marker)) continue;
            const auto cell = _grid->TryGetAvailableSpawnLocation({}, true);
            if (!cell) co_return;
            marker->StepTo(*cell);
        }
    }
}

Task<> CrewVisibilityKeeper::StepAsideFor(Ref<IncomeGeneratorInstance> building) {
    constexpr double secondsToUnfold = 1;
    constexpr int rowsOfPanel = 5;  // a panel covers at most this many rows in front of or behind its building
    co_await TollmarkUIPanelService::WaitUntilLevelIsSeen(*_scope);
    co_await seconds(secondsToUnfold);
    const auto* view = building && building->Model() ? building->Model()->IncomeGeneratorUi() : nullptr;
    if (!view || !view->RectTransform()) co_return;
    const SceneObject& panel = view->RectTransform()->object();
    const int row = building->IdPos().z;
    for (int z = row - rowsOfPanel; z <= row + rowsOfPanel; ++z) {
        for (int x = 0; x < LevelGridShape::Columns; ++x)
            StepAside({x, z}, [&](GridVector cell) { return IsBelow(panel, cell); });
    }
}

// Moves aside any workers or bombs that hide a prize. The worker that dug out the prize may be standing in front of it.
Task<> CrewVisibilityKeeper::UncoverPrizes() {
    constexpr double secondsToLand = 1;
    co_await seconds(secondsToLand);
    std::vector<GridVector> hiding;  // the cells in front of prizes, where a worker would hide them
    for (const auto& chest : _chests->Instances()) hiding.push_back(chest->Pos() - GridVector{0, 1});
    for (const auto& each : _currencies->Instances()) {
        if (each->IsPremium()) hiding.push_back(each->Pos() - GridVector{0, 1});
    }
    for (const GridVector cell : hiding)
        StepAside(cell, [&](GridVector place) { return std::ranges::count(hiding, place) > 0; });
}

void CrewVisibilityKeeper::StepAside(GridVector cell, FunctionRef<bool(GridVector)> isInTheWay) {
    MovableMarkerInstanceBase* marker = _grid->TryGetMarkerAt(cell);
    if (!marker || !isAtHand(*marker) || !isInTheWay(cell)) return;
    const std::optional<GridVector> place = FindPlaceBeside(*marker, isInTheWay);
    if (!place) return;
    if (const auto work = marker->TargetObstaclePos()) marker->TargetDirection = *work - *place;
    marker->StepTo(*place);
}

// Points on a worker, relative to its cell. The level badge floats beside the cap.
static constexpr Vec3 Feet, Middle{0, 0.45f, 0}, Cap{0, 1, 0};

static Vec2 OnScreen(const CameraController& camera, GridVector cell, const Vec3& part) {
    return camera.WorldCamera->toScreen(cell.ToVec3XZ() + part);
}

static bool isWithin(const SceneObject* element, const SceneObject& panel) {
    while (element && element != &panel) element = element->parent();
    return element;
}

static std::vector<const SceneObject*> WhatCovers(const Vec2& point) {
    std::vector<const SceneObject*> covers;
    for (const SceneObject* element : elementsAt(point)) {
        if (element->get<UIInputBlocker>()) covers.push_back(element);
    }
    return covers;
}

bool CrewVisibilityKeeper::IsBelow(const SceneObject& panel, GridVector cell) const {
    return std::ranges::any_of(std::initializer_list<Vec3>{Middle, Cap}, [&](const Vec3& part) {
        return std::ranges::any_of(WhatCovers(OnScreen(*_camera, cell, part)),
                                   [&](const auto* element) { return isWithin(element, panel); });
    });
}

// Views that float over the level do not count as covering it, because workers may have to dig behind a building's
// buttons.
bool CrewVisibilityKeeper::IsLevelSeenAt(Vec2 point) const {
    const Vec2 screen = Screen::current().size();
    if (point.x < 0 || point.y < 0 || point.x > screen.x || point.y > screen.y) return false;
    return std::ranges::all_of(WhatCovers(point),
                               [](auto* element) { return element->template getAbove<FloatingLayer>(); });
}

// A worker counts as visible if its middle and either its feet or its cap can be seen. If only the middle is visible,
// that may be just a strip between the HUD and the top of the window.
bool CrewVisibilityKeeper::IsInSight(GridVector cell) const {
    const auto isSeen = [&](const Vec3& part) { return IsLevelSeenAt(OnScreen(*_camera, cell, part)); };
    return isSeen(Middle) && (isSeen(Feet) || isSeen(Cap));
}

std::optional<GridVector> CrewVisibilityKeeper::FindPlaceBeside(const MovableMarkerInstanceBase& marker,
                                                                FunctionRef<bool(GridVector)> isInTheWay) const {
    const auto isFree = [&](GridVector cell) { return _grid->HasRoomToMakeWay(cell) && !isInTheWay(cell); };
    const std::optional<GridVector> work = marker.TargetObstaclePos();
    if (!work) return _grid->TryGetNearestPassableGridPosition(marker.Pos(), isFree);
    for (const GridVector side : LevelGridShape::ADJACENT_SEARCH_DIRECTIONS) {
        const GridVector cell = *work + side;
        if (_grid->IsClearPathBetweenGridPositions(marker.Pos(), cell) && isFree(cell)) return cell;
    }
    return {};
}
