#include "tutorial/overlay/OverlayTypes.h"

#include "engine/canvas/rectangle.h"

FTUEPlace::FTUEPlace(Vec2 point) : _getter([point] { return point; }) {}

FTUEPlace::FTUEPlace(const Rectangle& element)
    : _getter([element = Ref<const Rectangle>(&element)] {
          return element ? std::optional(element->toScreen(element->rect().center())) : std::nullopt;
      }) {}

Rect Around(const Rect& one, const Rect& other) {
    const Vec2 low{std::min(one.x, other.x), std::min(one.y, other.y)};
    return {low.x, low.y, std::max(one.right(), other.right()) - low.x, std::max(one.top(), other.top()) - low.y};
}
