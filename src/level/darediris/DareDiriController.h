#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "level/api/DareDiriMessages.h"

class DareDiriInstance;
class DareDirisFactory;
class IGridStateInfoProvider;
class ObstacleInstance;

// Resolves what happens when a dare diri (bomb) is placed on a cell: it explodes, merges or just lands.
class DareDiriController : public LivingObject {
public:
    DareDiriController();
    Task<> ExplodeOnObstacle(Ref<DareDiriInstance> bomb, Ref<ObstacleInstance> obstacle);

private:
    Task<> Settle(DareDiriMovedFromUserInputEvent moved);
    Task<> Land(Ref<DareDiriInstance> bomb, DareDiriMovedFromUserInputEvent moved);

    Inject<DareDirisFactory> _dareDirisFactory;
    Inject<IGridStateInfoProvider> _grid;
};
