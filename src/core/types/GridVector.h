#pragma once
#include "engine/data/fields.h"
#include "engine/math/math.h"

// A cell of the level grid: its column x and its row z, which grows away from the camera. In the world, a cell is one
// unit wide and y is height.
struct GridVector {
    int32_t x = 0, z = 0;
    FIELDS(x, z)

    static const GridVector zero, one, forward;
    static const GridVector Null;  // outside any level

    constexpr GridVector WithX(int32_t newX) const { return {newX, z}; }
    constexpr GridVector WithZ(int32_t newZ) const { return {x, newZ}; }
    constexpr int32_t sqrMagnitude() const {
        return static_cast<int32_t>(uint32_t(x) * uint32_t(x) + uint32_t(z) * uint32_t(z));
    }
    std::string ToString() const;  // "(3, -1)"
    constexpr Vec3 ToVec3XZ(float y = 0) const { return {float(x), y, float(z)}; }

    // Returns whether two cells share a side.
    static bool AreAdjacentGridPositions(GridVector a, GridVector b);

    friend constexpr bool operator==(GridVector, GridVector) = default;
    friend constexpr auto operator<=>(GridVector, GridVector) = default;
};
inline constexpr GridVector GridVector::zero{0, 0}, GridVector::one{1, 1}, GridVector::forward{0, 1};
inline constexpr GridVector GridVector::Null{-200, -200};

constexpr GridVector operator+(GridVector a, GridVector b) {
    return {static_cast<int32_t>(uint32_t(a.x) + uint32_t(b.x)), static_cast<int32_t>(uint32_t(a.z) + uint32_t(b.z))};
}
constexpr GridVector operator-(GridVector a, GridVector b) {
    return {static_cast<int32_t>(uint32_t(a.x) - uint32_t(b.x)), static_cast<int32_t>(uint32_t(a.z) - uint32_t(b.z))};
}
constexpr Vec3 operator+(GridVector cell, Vec3 position) { return position + cell.ToVec3XZ(); }
constexpr Vec3 operator/(GridVector cell, float divisor) { return {cell.x / divisor, 0, cell.z / divisor}; }

// Returns the cell that contains a world position. A position halfway between two cells belongs to the even one.
GridVector ToGridVector(Vec3 position);

template <>
struct std::hash<GridVector> {
    size_t operator()(GridVector cell) const {
        return (uint64_t(uint32_t(cell.x)) << 32 | uint32_t(cell.z)) * 0x9E3779B97F4A7C15u >> 16;
    }
};
