#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/data/fields.h"
#include "engine/math/math.h"

class Rectangle;

ENUM(HandGesture, None, Tap, SwipeNoFade, TapFadeIn, TapFadeOut)  // values must match animators/HandGestures

// A screen position, in pixels, that the tutorial's hand, arrow or bubble follows. They are hidden while the position
// is empty.
class FTUEPlace {
public:
    FTUEPlace() = default;
    FTUEPlace(Vec2 point);
    FTUEPlace(const Rect& area) : FTUEPlace(area.center()) {}
    FTUEPlace(const Rectangle& element);
    explicit FTUEPlace(std::function<std::optional<Vec2>()> getter) : _getter(std::move(getter)) {}

    std::optional<Vec2> operator()() const { return _getter ? _getter() : std::nullopt; }

private:
    std::function<std::optional<Vec2>()> _getter;
};

struct FTUESwipePath {
    FTUEPlace From, To;
    Vec2 FromOffset, ToOffset;  // canvas units
    float Speed = 0;            // canvas units per second
};

// Returns the item at `index`, or `otherwise` if the list is too short.
template <class T>
T ItemOr(const std::vector<T>& items, size_t index, T otherwise = {}) {
    return index < items.size() ? items[index] : otherwise;
}
