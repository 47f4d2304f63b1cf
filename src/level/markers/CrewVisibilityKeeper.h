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

// Keeps workers, the pet and bombs where the player can see and touch them. When the workers' base has moved on,
// whoever has no work follows it. Whoever stands below the panel of a new building, or hides a prize, steps aside.
class CrewVisibilityKeeper : public LivingObject {
public:
    CrewVisibilityKeeper();
    // Tells whether a worker on this cell is seen: neither off the screen nor behind the HUD.
    bool IsInSight(GridVector cell) const;
    bool IsLevelSeenAt(Vec2 point) const;  // Tells whether the level is seen at this point of the screen.

private:
    Task<> FollowTheBase();
    Task<> StepAsideFor(Ref<IncomeGeneratorInstance> building);
    Task<> UncoverPrizes();
    // Lets the marker on the cell step aside, if it is in the way.
    void StepAside(GridVector cell, FunctionRef<bool(GridVector)> isInTheWay);
    bool IsBelow(const SceneObject& panel, GridVector cell) const;
    // Returns the cell to which the marker can step aside. If the marker has work, it can go on with it there.
    std::optional<GridVector> FindPlaceBeside(const MovableMarkerInstanceBase& marker,
                                              FunctionRef<bool(GridVector)> isInTheWay) const;

    Inject<CameraController> _camera;
    Inject<IGridStateInfoProvider> _grid;
    Inject<Scope> _scope;
    InjectFromLevel<LevelChestFactory> _chests;
    InjectFromLevel<LevelCurrencyFactory> _currencies;
    Task<> _following, _steppingAside, _uncovering;
};
