#pragma once
#include <vector>

#include "core/types/GridVector.h"
#include "core/util/FunctionRef.h"

// Returns the cheapest path from the start to any of the destinations, including both ends. Returns an empty list if
// there is none. Destinations can always be entered. If the cost is equal, the shortest path wins, then the first
// destination.
std::vector<GridVector> FindOptimalPath(GridVector start, const std::vector<GridVector>& destinations,
                                        FunctionRef<bool(GridVector)> canEnter,
                                        FunctionRef<double(GridVector)> getCost);
