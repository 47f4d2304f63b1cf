#pragma once
#include "core/types/GridVector.h"

// The dimensions of every level's grid. Rows are numbered from near to far. Layouts begin at row 0; the two rows before
// it are free.
struct LevelGridShape {
    static constexpr int Columns = 7, FirstRow = -2;
    // The order in which most of the game checks a cell's neighbours. Among equally good neighbours, the first one
    // wins.
    static constexpr GridVector ADJACENT_SEARCH_DIRECTIONS[] = {{0, 1}, {1, 0}, {-1, 0}, {0, -1}};
};
