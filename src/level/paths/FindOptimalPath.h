#pragma once
#include <vector>

#include "core/types/GridVector.h"
#include "core/util/FunctionRef.h"

// Returns the cheapest way over the cells of a grid from a start to any of the destinations, both included. The list is
// empty if there is no way. A destination can always be entered. Of equally cheap ways the shortest counts, then the
// first destination.
std::vector<GridVector> FindOptimalPath(GridVector start, const std::vector<GridVector>& destinations,
                                        FunctionRef<bool(GridVector)> canEnter,
                                        FunctionRef<double(GridVector)> getCost);
