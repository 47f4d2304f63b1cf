#pragma once
#include <algorithm>

#include "engine/math/math.h"

// The bounding rectangle of a set of points. While it is empty, `low` is greater than `high`.
struct BoundingRect {
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};

    void include(Vec2 point) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    Rect rect() const { return {low.x, low.y, high.x - low.x, high.y - low.y}; }
};

// The axis-aligned bounding box of a set of points.
struct BoundingBox {
    Vec3 low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};

    void include(Vec3 point) { include(point, point); }
    // Includes a whole box, given by its lowest and its highest corner.
    void include(Vec3 from, Vec3 to) {
        low = {std::min(low.x, from.x), std::min(low.y, from.y), std::min(low.z, from.z)};
        high = {std::max(high.x, to.x), std::max(high.y, to.y), std::max(high.z, to.z)};
    }
};
