#pragma once
#include <algorithm>

#include "engine/math/math.h"

// Finds the number of columns that makes `count` equal cells as large as possible in the given area, up to
// `largestScale`.
struct GridFit {
    int columns = 1;
    float scale = 0;

    GridFit(int count, Vec2 cell, Vec2 room, float largestScale) {
        int rows = count;
        for (int tried = 1; tried <= count; ++tried) {
            const int triedRows = (count + tried - 1) / tried;
            const float fits =
                std::min({largestScale, room.x / (cell.x * float(tried)), room.y / (cell.y * float(triedRows))});
            if (fits < scale || (fits == scale && triedRows == rows)) continue;
            scale = fits;
            columns = tried;
            rows = triedRows;
        }
    }
};
