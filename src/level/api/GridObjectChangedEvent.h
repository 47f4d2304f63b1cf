#pragma once
#include <vector>

#include "core/types/GridVector.h"

// Something took cells of the grid or left them.
struct GridObjectChangedEvent {
    // Spawned: something covers them that can go again, such as an obstacle. Blocked: a barrier covers them for good.
    // Destroyed: they are free. SpawnPassable: the workers' base has moved there.
    enum class Type { Spawned, Destroyed, SpawnPassable, Blocked };
    Type type{};
    std::vector<GridVector> occupyingPositions;
};
