#pragma once
#include "core/shared/GridObject.h"

// What a level's layout says of the things that stand in the way.

struct ObstacleGridObject : GridObject {
    virtual ~ObstacleGridObject() = default;
};
struct GateGridObject : ObstacleGridObject {};
struct IncomeGeneratorGridObject : ObstacleGridObject {};
struct MetaObstacleGridObject : ObstacleGridObject {
    int MetaObstacleIndex = 0;  // which magic Wumble it holds
};
