#include "presentation/worldui/MakesWay.h"

#include <algorithm>

#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"

CONTENT(CoversLevel, _pushes)
CONTENT(MakesWay, _reach, _neighbour)

static Rect onScreen(const Rectangle& element) {
    const Vec2 from = element.toScreen(element.rect().corner(0)), to = element.toScreen(element.rect().corner(2));
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

static bool isOnTheRight(const Rect& part) { return part.center().x >= Screen::current().size().x / 2; }

void CoversLevel::Awake() {
    on(Rectangle::of(object()).onResized, [] { (*OnChanged)(); });
}

void CoversLevel::OnEnable() {
    All->push_back(this);
    (*OnChanged)();
}

void CoversLevel::OnDisable() {
    std::erase_if(*All, [this](const Ref<CoversLevel>& each) { return each == this; });
    (*OnChanged)();
}

// The push grows as the part comes nearer, so that nothing jumps while the level scrolls.
Vec2 CoversLevel::PushFor(const Rect& part, const Reach& reach, float unit) const {
    const Rect own = onScreen(Rectangle::of(object()));
    // Whether the part is directly above or below this element.
    const bool isInLine = part.x < own.right() && own.x < part.right();
    const auto sideways = [&](bool isRight, float overlap) {
        constexpr float haste = 6;  // the part moves aside this many times faster than it approaches
        const float covered = isRight ? own.right() - part.x : part.right() - own.x;
        // By the time the part touches this element, it has moved aside completely.
        const float push = std::clamp(covered + haste * overlap, 0.f, std::max(covered, 0.f));
        return isRight ? push : -push;
    };
    switch (_pushes) {
        case WayOfPush::Inwards: return {sideways(!isOnTheRight(own), part.top() - own.y), 0};
        case WayOfPush::Down: return {0, isInLine ? -std::clamp(part.top() - own.y, 0.f, reach.Down * unit) : 0};
        case WayOfPush::Up: return {0, isInLine ? std::clamp(own.top() - part.y, 0.f, reach.Up * unit) : 0};
        case WayOfPush::Outwards: break;
    }
    const float push = sideways(isOnTheRight(part), own.top() - part.y), furthest = reach.Out * unit;
    return {std::clamp(push, -furthest, furthest), 0};
}

Rect CoversLevel::RoomBetweenColumns(const Rect& part) {
    Rect room = Screen::current().area();
    for (const Ref<CoversLevel>& each : *All) {
        const Rect own = onScreen(Rectangle::of(each->object()));
        if (each->_pushes != WayOfPush::Inwards || own.y >= part.top() || part.y >= own.top()) continue;
        const float right = isOnTheRight(own) ? std::min(room.right(), own.x) : room.right();
        if (!isOnTheRight(own)) room.x = std::max(room.x, own.right());
        room.width = right - room.x;
    }
    return room;
}

void MakesWay::Place() {
    if (!object().activeInHierarchy()) return;
    auto& own = Rectangle::of(object());
    Rect part = onScreen(own);
    // Pixels per canvas unit. Measured here, because the view may still be scaling up.
    const float unit = part.width / own.rect().width;
    if (unit <= 0) return;
    part.x -= _push.x * unit;
    part.y -= _push.y * unit;
    Vec2 push;
    for (const Ref<CoversLevel>& each : *CoversLevel::All) push = push + each->PushFor(part, _reach, unit);
    if (push / unit == _push) return;
    own.setAnchoredPosition(own.anchoredPosition() + push / unit - _push);
    _push = push / unit;
    if (_neighbour) PushNeighbour({part.x + push.x, part.y + push.y, part.width, part.height}, unit);
}

// Pushes the neighbour out of the part's way, towards the middle of the screen.
void MakesWay::PushNeighbour(const Rect& part, float unit) {
    Rect neighbour = onScreen(*_neighbour);
    neighbour.x -= _neighbourPush * unit;
    float push = 0;
    if (part.y < neighbour.top() && neighbour.y < part.top()) {
        push = isOnTheRight(part) ? std::min(part.x - neighbour.right(), 0.f) / unit
                                  : std::max(part.right() - neighbour.x, 0.f) / unit;
    }
    if (push == _neighbourPush) return;
    _neighbour->setAnchoredPosition(_neighbour->anchoredPosition() + Vec2{push - _neighbourPush, 0});
    _neighbourPush = push;
}
