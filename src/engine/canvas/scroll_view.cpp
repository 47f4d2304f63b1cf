#include "engine/canvas/scroll_view.h"

#include <cmath>

#include "engine/base/game.h"
#include "engine/canvas/group.h"
#include "engine/data/content.h"
#include "engine/math/spring.h"
#include "engine/scene/prefab.h"

static constexpr float followsFinger = 20;  // `_velocity` adapts to the finger's speed in about 1/20 of a second
static constexpr float slowest = 1;         // below this speed, in units per second, the content comes to rest
static constexpr float caught = 200;        // above this speed, a touch only stops the content and presses nothing

static Vec2 placeOf(const Rectangle& content) {
    const Vec3 place = content.object().localPosition();
    return {place.x, place.y};
}

// Returns the area of the content, in the space of the viewport.
static Rect areaOf(const Rectangle& content) {
    const Rect rect = content.rect();
    const Vec3 scale = content.object().localScale();
    const Vec2 place = placeOf(content);
    return {place.x + rect.x * scale.x, place.y + rect.y * scale.y, rect.width * scale.x, rect.height * scale.y};
}

void ScrollView::Awake() {
    if (_content) _mask = content().object().parent()->get<Mask>();
}

Vec2 ScrollView::hidden() const {
    const Vec2 size = areaOf(content()).size() - viewport().size();
    return {std::max(size.x, 0.f), std::max(size.y, 0.f)};
}

Vec2 ScrollView::missing(Vec2 move) const {
    const Rect inside = areaOf(content()), view = viewport().rect();
    const auto along = [](float fromLow, float fromHigh, float whenSmall) {
        return fromLow < fromHigh ? whenSmall : clamp(0.f, fromHigh, fromLow);
    };
    const Vec2 low = Vec2{view.x - inside.x, view.y - inside.y} - move;
    const Vec2 high = Vec2{view.right() - inside.right(), view.top() - inside.top()} - move;
    return {_horizontal ? along(low.x, high.x, low.x) : 0, _vertical ? along(low.y, high.y, high.y) : 0};
}

void ScrollView::moveBy(Vec2 way) {
    if (way != Vec2()) content().setAnchoredPosition(content().anchoredPosition() + way);
}

Vec2 ScrollView::normalizedPosition() const {
    const Rect inside = areaOf(content()), view = viewport().rect();
    const Vec2 size = hidden();
    return {size.x > 0 ? (view.x - inside.x) / size.x : 0, size.y > 0 ? (view.y - inside.y) / size.y : 1};
}

void ScrollView::setNormalizedPosition(Vec2 position) {
    const Vec2 way = (normalizedPosition() - position) * hidden();
    moveBy({_horizontal ? way.x : 0, _vertical ? way.y : 0});
}

void ScrollView::centreOn(const Rectangle& part) {
    const Vec2 way = viewport().rect().center() - viewport().toLocal(part.toScreen(part.rect().center()));
    setVelocity({});
    moveBy({_horizontal ? way.x : 0, _vertical ? way.y : 0});
    moveBy(missing());
}

void ScrollView::setVelocity(Vec2 velocity) {
    _velocity = velocity;
    _isRolling |= velocity != Vec2();  // stays set at zero speed: the content may still be springing back
}

bool ScrollView::takesDrag(Vec2 direction) const {
    if (!_content || !running()) return false;
    return std::abs(direction.x) > std::abs(direction.y) ? _horizontal && hidden().x > 0 : _vertical && hidden().y > 0;
}

bool ScrollView::OnHold() {
    const bool isCatch = length(_velocity) > caught;
    setVelocity({});
    return isCatch;
}

void ScrollView::OnDragBegin(const Touch& touch) {
    _isDragged = true;
    _grip = viewport().toLocal(touch.position) - placeOf(content());
}

void ScrollView::OnDrag(const Touch& touch) {
    if (!_isDragged || !_content) return;
    Vec2 way = viewport().toLocal(touch.position) - _grip - placeOf(content());
    if (!_horizontal) way.x = 0;
    if (!_vertical) way.y = 0;
    // Rubber-banding: beyond an end, the content follows the finger less and less.
    const auto stretched = [](float beyond, float view) {
        return std::copysign((1 - 1 / (std::abs(beyond) * 0.55f / view + 1)) * view, beyond);
    };
    const Vec2 back = missing(way), view = viewport().size();
    if (back.x != 0) way.x += back.x - stretched(back.x, view.x);
    if (back.y != 0) way.y += back.y - stretched(back.y, view.y);
    moveBy(way);
}

void ScrollView::OnDragEnd(const Touch&) {
    _isRolling |= _isDragged;
    _isDragged = false;
}

bool ScrollView::OnWheel(float notches) {
    if (!_content || !running()) return false;
    const bool isVertical = _vertical && hidden().y > 0;
    if (!isVertical && !takesDrag({1, 0})) return false;
    const Vec2 way = isVertical ? Vec2{0, -notches * _wheelStep} : Vec2{notches * _wheelStep, 0};
    setVelocity({});
    moveBy(way + missing(way));
    return true;
}

void ScrollView::LateUpdate() {
    if (!_content) return;
    const float seconds = float(Game::current().realFrameTime());
    if (_isDragged) {
        if (seconds > 0) {
            const Vec2 speed = (placeOf(content()) - _lastPlace) / seconds;
            _velocity = lerp(_velocity, speed, clamp(seconds * followsFinger, 0.f, 1.f));
        }
    } else if (_isRolling) {
        roll(seconds);
    } else {
        moveBy(missing());  // in case the size of the content or the viewport has changed
    }
    fade();
    _lastPlace = placeOf(content());
    if (const Vec2 position = normalizedPosition(); position != _lastPosition) {
        _lastPosition = position;
        onScrolled(position);
    }
}

void ScrollView::fade() {
    if (!_mask) return;
    const Rect inside = areaOf(content()), view = viewport().rect();
    _mask->setFading(clamp(view.y - inside.y, 0.f, _fading), clamp(inside.top() - view.top(), 0.f, _fading));
}

void ScrollView::roll(float seconds) {
    const auto along = [&](float back, float& velocity) {
        if (back != 0 && _elasticity > 0) return spring(back, velocity, _elasticity, seconds);
        velocity *= std::pow(_deceleration, seconds);
        return back + velocity * seconds;
    };
    const Vec2 back = missing();
    moveBy({along(back.x, _velocity.x), along(back.y, _velocity.y)});
    if (length(_velocity) > slowest || length(missing()) > 0.5f) return;
    _isRolling = false;
    _velocity = {};
    moveBy(missing());
}

CONTENT(ScrollView, "content", _content, "viewport", _viewport, "horizontal", _horizontal, "vertical", _vertical,
        "deceleration", _deceleration, "elasticity", _elasticity, "wheelStep", _wheelStep, "fading", _fading)
