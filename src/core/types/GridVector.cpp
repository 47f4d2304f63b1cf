#include "core/types/GridVector.h"

#include <cstdlib>

#include "core/util/Numbers.h"

std::string GridVector::ToString() const { return format("({}, {})", x, z); }

bool GridVector::AreAdjacentGridPositions(GridVector a, GridVector b) {
    return std::llabs(int64_t(a.x) - b.x) + std::llabs(int64_t(a.z) - b.z) == 1;
}

GridVector ToGridVector(Vec3 position) {
    return {Truncate<int32_t>(RoundHalfEven(position.x)), Truncate<int32_t>(RoundHalfEven(position.z))};
}
