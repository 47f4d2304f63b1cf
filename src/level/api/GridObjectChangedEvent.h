#pragma once
#include <vector>

#include "core/types/GridVector.h"

// Sent when something takes cells of the grid or leaves them.
struct GridObjectChangedEvent {
    // Spawned: something that can disappear again covers the cells, such as an obstacle. Blocked: a barrier covers them
    // for good. Destroyed: the cells are free. SpawnPassable: the workers' base has moved to them.
    enum class Type { Spawned, Destroyed, SpawnPassable, Blocked };
    Type type{};
    std::vector<GridVector> occupyingPositions;
};
