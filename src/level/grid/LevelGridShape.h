#pragma once
#include "core/types/GridVector.h"

// The shape of the grid of every level. The nearest row has the lowest number. Layouts begin with row 0; the two rows
// before it are free.
struct LevelGridShape {
    static constexpr int Columns = 7, FirstRow = -2;
    // The order in which most of the game looks at the neighbours of a cell. Of equally good neighbours, the first one
    // counts.
    static constexpr GridVector ADJACENT_SEARCH_DIRECTIONS[] = {{0, 1}, {1, 0}, {-1, 0}, {0, -1}};
};
