#include "presentation/worldui/FloatingLayer.h"

#include <algorithm>

#include "engine/scene/prefab.h"
#include "presentation/worldui/UIWorldTrackingManager.h"

CONTENT(FloatingLayer, _views, _givesWayTo)

bool FloatingLayer::Holds(const std::string& view) const { return std::ranges::count(_views, view) > 0; }

// Returns the screen area of an element, even while the element is hidden.
static Rect roomOf(const Rectangle& element, float unit) {
    const Vec3 middle = element.object().position();
    const Vec2 size{element.rect().width * unit, element.rect().height * unit};
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

void FloatingLayer::GiveWay(const std::vector<TrackedUI>& elements, float unit) {
    if (_givesWayTo.empty()) return;
    const auto isIn = [](const TrackedUI& element, const FloatingLayer* layer) {
        return element.UIRect && element.UIRect->object().parent() == &layer->object();
    };
    _taken.clear();
    for (const TrackedUI& element : elements) {
        const bool isInFront = std::ranges::any_of(
            _givesWayTo, [&](const Ref<FloatingLayer>& layer) { return layer && isIn(element, layer.get()); });
        if (isInFront && element.UIRect->object().active()) _taken.push_back(roomOf(*element.UIRect, unit));
    }
    for (const TrackedUI& element : elements) {
        if (!isIn(element, this)) continue;
        const Rect own = roomOf(*element.UIRect, unit);
        const bool isCovered = std::ranges::any_of(_taken, [&own](const Rect& other) {
            return own.x < other.right() && other.x < own.right() && own.y < other.top() && other.y < own.top();
        });
        if (!isCovered) _taken.push_back(own);  // so that views of this layer do not overlap each other either
        const float size = isCovered ? 0 : 1;
        if (element.UIRect->object().localScale().x != size) element.UIRect->object().setLocalScale({size, size, size});
    }
}
