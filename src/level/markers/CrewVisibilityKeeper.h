#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "core/types/GridVector.h"
#include "core/util/FunctionRef.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/math/math.h"

class CameraController;
class IGridStateInfoProvider;
class IncomeGeneratorInstance;
class LevelChestFactory;
class LevelCurrencyFactory;
class MovableMarkerInstanceBase;
class SceneObject;

// Keeps workers, the pet and bombs where the player can see and touch them. When the workers' base moves on, those that
// are not digging follow it. Those that hide a prize, or are hidden by the panel of a new building, step aside.
class CrewVisibilityKeeper : public LivingObject {
public:
    CrewVisibilityKeeper();
    // Returns whether a worker on this cell would be visible: on screen, and not hidden by the HUD or a popup.
    bool IsInSight(GridVector cell) const;
    bool IsLevelSeenAt(Vec2 point) const;  // Returns whether the level is visible at this screen point.

private:
    Task<> FollowTheBase();
    Task<> StepAsideFor(Ref<IncomeGeneratorInstance> building);
    Task<> UncoverPrizes();
    // Moves the marker on this cell aside if `isInTheWay` returns true for the cell.
    void StepAside(GridVector cell, FunctionRef<bool(GridVector)> isInTheWay);
    bool IsBelow(const SceneObject& panel, GridVector cell) const;
    // Returns a cell that the marker can step aside to, if any. A marker that is digging can still reach its obstacle
    // from there.
    std::optional<GridVector> FindPlaceBeside(const MovableMarkerInstanceBase& marker,
                                              FunctionRef<bool(GridVector)> isInTheWay) const;

    Inject<CameraController> _camera;
    Inject<IGridStateInfoProvider> _grid;
    Inject<Scope> _scope;
    InjectFromLevel<LevelChestFactory> _chests;
    InjectFromLevel<LevelCurrencyFactory> _currencies;
    Task<> _following, _steppingAside, _uncovering;
};
