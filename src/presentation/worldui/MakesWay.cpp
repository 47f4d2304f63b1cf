#include "presentation/worldui/MakesWay.h"

#include <algorithm>

#include "engine/canvas/screen.h"
#include "engine/scene/template.h"

CONTENT(CoversLevel, _pushes)
CONTENT(MakesWay, _down, _out, _neighbour)

static Rect onScreen(const Rectangle& element) {
    const Vec2 from = element.toScreen(element.rect().corner(0)), to = element.toScreen(element.rect().corner(2));
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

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

// The push grows with the way that the part has come, so nothing jumps while the level scrolls.
Vec2 CoversLevel::PushFor(const Rect& part, float furthestDown, float furthestOut) const {
    const Rect own = onScreen(Rectangle::of(object()));
    if (_pushes == WayOfPush::Down) {
        if (part.right() <= own.x || part.x >= own.right()) return {};
        return {0, -std::clamp(part.top() - own.y, 0.f, furthestDown)};
    }
    const bool isOutwards = _pushes == WayOfPush::Outwards;
    const bool goesRight = (isOutwards ? part : own).center().x < Screen::current().size().x / 2 != isOutwards;
    const float covered = goesRight ? own.right() - part.x : part.right() - own.x;
    if (covered <= 0) return {};
    const float overlap = isOutwards ? own.top() - part.y : part.top() - own.y;
    constexpr float haste = 6;                                               // or it would be on its way for too long
    const float push = std::clamp(covered + haste * overlap, 0.f, covered);  // done when they meet
    return {(goesRight ? 1.f : -1.f) * (isOutwards ? std::min(push, furthestOut) : push), 0};
}

void MakesWay::Place() {
    if (!object().activeInHierarchy()) return;
    auto& own = Rectangle::of(object());
    Rect part = onScreen(own);
    const float unit = part.width / own.rect().width;  // in pixels; a view may still grow
    if (unit <= 0) return;
    part.x -= _push.x * unit;
    part.y -= _push.y * unit;
    Vec2 push;
    for (const Ref<CoversLevel>& each : *CoversLevel::All) push = push + each->PushFor(part, _down * unit, _out * unit);
    if (push / unit == _push) return;
    own.setAnchoredPosition(own.anchoredPosition() + push / unit - _push);
    _push = push / unit;
    if (_neighbour) PushNeighbour({part.x + push.x, part.y + push.y, part.width, part.height}, unit);
}

void MakesWay::PushNeighbour(const Rect& part, float unit) {
    Rect neighbour = onScreen(*_neighbour);
    neighbour.x -= _neighbourPush * unit;
    float push = 0;
    if (part.y < neighbour.top() && neighbour.y < part.top()) {
        if (_push.x < 0) push = std::min(part.x - neighbour.right(), 0.f) / unit;
        if (_push.x > 0) push = std::max(part.right() - neighbour.x, 0.f) / unit;
    }
    if (push == _neighbourPush) return;
    _neighbour->setAnchoredPosition(_neighbour->anchoredPosition() + Vec2{push - _neighbourPush, 0});
    _neighbourPush = push;
}
