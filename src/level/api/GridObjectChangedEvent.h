#pragma once
#include <vector>

#include "core/types/GridVector.h"

// Something took cells of the grid or left them.
struct GridObjectChangedEvent {
    enum class Type { Spawned, Destroyed, SpawnPassable, Blocked };
    Type type{};
    std::vector<GridVector> occupyingPositions;
};
