#pragma once
#include <vector>

#include "core/types/GridVector.h"

// The rectangle of grid cells that a level object covers. IdPos is the cell with the lowest x and z.
struct GridObject {
    GridVector IdPos;
    GridVector Size = GridVector::one;
    FIELDS(IdPos, Size)

    GridObject() = default;
    GridObject(Vec3 centre, Vec3 scale);  // takes the centre and size of an object in the world

    Vec3 GetObjectCenterGridPosition() const;
    // Returns the covered cells, column by column. After a change of IdPos or Size, call RefreshGridPositionInfo first.
    const std::vector<GridVector>& GetOccupyingGridPositions() const;
    void RefreshGridPositionInfo() const;

private:
    mutable std::vector<GridVector> _cells;
};
