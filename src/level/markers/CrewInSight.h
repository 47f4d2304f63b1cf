#pragma once
#include <optional>

#include "core/application/FromLevel.h"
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

// Keeps workers, the pet and dare diris where the player can see and touch them. Who has nothing left to do behind the
// base follows it to the next section, and who stands below the panel of a new building or hides a prize steps aside.
class CrewInSight : public Living {
public:
    CrewInSight();
    bool IsInSight(GridVector cell) const;  // of whoever stands there: neither off the screen nor behind the HUD
    bool IsLevelSeenAt(Vec2 point) const;   // of the screen

private:
    Task<> FollowTheBase();
    Task<> StepAsideFor(Ref<IncomeGeneratorInstance> building);
    Task<> UncoverPrizes();
    void StepAside(GridVector cell, FunctionRef<bool(GridVector)> isInTheWay);  // whoever stands there
    bool IsBelow(const SceneObject& panel, GridVector cell) const;
    // Where it can go on with its work, if it has any.
    std::optional<GridVector> FindPlaceBeside(const MovableMarkerInstanceBase& marker,
                                              FunctionRef<bool(GridVector)> isInTheWay) const;

    Inject<CameraController> _camera;
    Inject<IGridStateInfoProvider> _grid;
    Inject<Scope> _scope;
    FromLevel<LevelChestFactory> _chests;
    FromLevel<LevelCurrencyFactory> _currencies;
    Task<> _following, _steppingAside, _uncovering;
};
