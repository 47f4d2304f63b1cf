#include "core/types/GridObject.h"

#include "engine/base/log.h"

GridObject::GridObject(Vec3 centre, Vec3 scale)
    : IdPos(ToGridVector(centre - (scale - Vec3{1, 1, 1}) * 0.5f)), Size(ToGridVector(scale)) {}

Vec3 GridObject::GetObjectCenterGridPosition() const { return IdPos + (Size - GridVector::one).ToVec3XZ() * 0.5f; }

const std::vector<GridVector>& GridObject::GetOccupyingGridPositions() const {
    if (_cells.empty()) RefreshGridPositionInfo();
    return _cells;
}

void GridObject::RefreshGridPositionInfo() const {
    _cells.clear();
    constexpr int most = 1000;  // maximum number of cells per side; no level is nearly as long
    if (Size.x > most || Size.z > most) {
        logError("a thing at {} cannot cover {} cells", IdPos.ToString(), Size.ToString());
        return;
    }
    for (int x = 0; x < Size.x; ++x) {
        for (int z = 0; z < Size.z; ++z) _cells.push_back(IdPos + GridVector{x, z});
    }
}
