#pragma once
#include <vector>

#include "core/types/GridVector.h"

// Sent when grid cells become occupied or free.
struct GridObjectChangedEvent {
    // Spawned: an object that can be removed, such as an obstacle, occupies the cells. Blocked: a barrier occupies them
    // permanently. Destroyed: the cells are free again. SpawnPassable: the workers' base has moved to the cells.
    enum class Type { Spawned, Destroyed, SpawnPassable, Blocked };
    Type type{};
    std::vector<GridVector> occupyingPositions;
};
