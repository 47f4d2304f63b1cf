#include "tutorial/overlay/OverlayTypes.h"

#include <algorithm>

Rect Around(const Rect& one, const Rect& other) {
    const Vec2 low{std::min(one.x, other.x), std::min(one.y, other.y)};
    return {low.x, low.y, std::max(one.right(), other.right()) - low.x, std::max(one.top(), other.top()) - low.y};
}
