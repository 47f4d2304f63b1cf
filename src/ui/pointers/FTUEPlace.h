#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/data/fields.h"
#include "engine/math/math.h"

class Rectangle;

ENUM(HandGesture, None, Tap, SwipeNoFade, TapFadeIn, TapFadeOut)  // animators/HandGestures uses the same numbers

// A point of the screen, in pixels, that the hand, the arrow or the bubble follows. While there is no such point, they
// are hidden.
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
    float Speed = 0;            // canvas units a second
};

// Returns the item at `index`, or `otherwise` if the list is too short. Used for lists that have one item for each
// target.
template <class T>
T ItemOr(const std::vector<T>& items, size_t index, T otherwise = {}) {
    return index < items.size() ? items[index] : otherwise;
}
