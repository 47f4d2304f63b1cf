#include "engine/canvas/rectangle.h"

#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/screen.h"
#include "engine/data/content.h"

Vec2 pointOf(Corner corner) {
    static constexpr Vec2 points[] = {{0.5f, 0.5f}, {0.5f, 1}, {0.5f, 0}, {0, 0.5f}, {1, 0.5f},
                                      {0, 1},       {1, 1},    {0, 0},    {1, 0}};
    return points[int(corner)];
}

void JsonConverter<Anchors>::write(const Anchors& anchors, Json& json) {
    json = Json::list();
    for (float side : {anchors.min.x, anchors.min.y, anchors.max.x, anchors.max.y}) json.add(side);
}

bool JsonConverter<Anchors>::read(Anchors& anchors, const Json& json, FieldReader& reader) {
    if (json.isText()) {
        Corner corner = Corner::Center;
        if (!reader.read(typeOf<Corner>(), &corner, json)) return true;  // the error has already been logged
        anchors = {pointOf(corner), pointOf(corner)};
        return true;
    }
    if (!json.isList() || (json.size() != 2 && json.size() != 4)) return false;
    for (const Json& number : json.items()) {
        if (!number.isNumber()) return false;
    }
    const auto side = [&](size_t index) { return float(json[index].asReal()); };
    anchors.min = {side(0), side(1)};
    anchors.max = json.size() == 4 ? Vec2{side(2), side(3)} : anchors.min;
    return true;
}

void JsonConverter<Margins>::write(const Margins& margins, Json& json) {
    json = Json::list();
    for (float side : {margins.left, margins.top, margins.right, margins.bottom}) json.add(side);
}

bool JsonConverter<Margins>::read(Margins& margins, const Json& json, FieldReader&) {
    const bool isList = json.isList() && json.size() == 4;
    float sides[4];
    for (size_t i = 0; i < 4; ++i) {
        const Json& side = isList ? json[i] : json;
        if (!side.isNumber()) return false;
        sides[i] = float(side.asReal());
    }
    margins = {sides[0], sides[1], sides[2], sides[3]};
    return true;
}

// Converts the file's values for one axis, or their defaults, to anchors, a position and a size.
static void settleAxis(float& min, float& max, float pivot, float& position, float& size, float before, float after) {
    if (size != 0) {
        min = max = lerp(min, max, 0.5f);
        position += size * (pivot - min);
        return;
    }
    if (min == max) {
        min = 0;
        max = 1;
    }
    size = -before - after;
    position += before + size * pivot;
}

Rectangle& Rectangle::of(SceneObject& object) {
    return object.rectangle() ? *object.rectangle() : object.add<Rectangle>();
}

bool Rectangle::isNeeded(const SceneObject& object) {
    const SceneObject* parent = object.parent();
    return !object.rectangle() && ((parent && parent->rectangle()) || object.get<Canvas>());
}

void Rectangle::settle() {
    if (_isSettled) return;
    _isSettled = true;
    static constexpr float beyond = 2500;  // enough canvas units on each side to reach the edges of a 32:9 window
    if (_isWide) {
        _margin.left -= beyond;
        _margin.right -= beyond;
    }
    _anchoredPosition += {object()._position.x, object()._position.y};
    settleAxis(_anchors.min.x, _anchors.max.x, _pivot.x, _anchoredPosition.x, _sizeDelta.x, _margin.left,
               _margin.right);
    settleAxis(_anchors.min.y, _anchors.max.y, _pivot.y, _anchoredPosition.y, _sizeDelta.y, _margin.bottom,
               _margin.top);
    place();
}

Vec2 Rectangle::anchorPoint() const {
    const SceneObject* parent = object().parent();
    const Rectangle* around = parent ? parent->rectangle() : nullptr;
    if (!around) return {};
    return around->_size * (_anchors.min + (_anchors.max - _anchors.min) * _pivot - around->_pivot);
}

void Rectangle::place(bool childrenToo) {
    const SceneObject* parent = object().parent();
    const Rectangle* around = parent ? parent->rectangle() : nullptr;
    const Vec2 size = _sizeDelta + (around ? around->_size * (_anchors.max - _anchors.min) : Vec2());
    const Vec2 at = anchorPoint() + _anchoredPosition;
    SceneObject& place = object();
    if (at.x != place._position.x || at.y != place._position.y) {
        place._position = {at.x, at.y, place._position.z};
        place.placeChanged();
    }
    const bool isResized = size != _size;
    _size = size;
    if (!isResized && !childrenToo) return;
    changed();
    for (SceneObject* child : place.children()) {
        if (child->_rectangle && child->_rectangle->_isSettled) child->_rectangle->place();
    }
    if (isResized) onResized();
}

void Rectangle::placedByHand(Vec3 localPosition) {
    _anchoredPosition = Vec2{localPosition.x, localPosition.y} - anchorPoint();
}

void Rectangle::setAnchors(Vec2 min, Vec2 max) {
    _anchors = {min, max};
    place();
}

void Rectangle::setPivot(Vec2 pivot) {
    _pivot = pivot;
    place(true);
}

void Rectangle::setAnchoredPosition(Vec2 position) {
    _anchoredPosition = position;
    place();
}

void Rectangle::setSizeDelta(Vec2 size) {
    _sizeDelta = size;
    place();
}

void Rectangle::setSize(Vec2 size) { setSizeDelta(_sizeDelta + size - _size); }

// Lays out the children first, because the size of this element may depend on theirs. If its size then changes, the
// children that stretch with it are laid out again.
void Rectangle::layOut() {
    _isLaidOut = true;  // set first, because a change during the layout clears it again
    layOutBelow();
    if (_fit != Fit::None && fitContent()) layOutBelow();
    if (_layout && _layout->enabled()) _layout->rebuild();
}

// Lays out the children that have changed, except canvases, which Screen lays out separately.
void Rectangle::layOutBelow() {
    for (SceneObject* child : object().children()) {
        Rectangle* element = child->active() ? child->_rectangle : nullptr;
        if (element && !element->_canvas && !element->_isLaidOut) element->layOut();
    }
}

Vec2 Rectangle::wantedSize() const {
    if (_layout) return _layout->preferredSize();
    const float room = _fit == Fit::Height ? _size.x : _largest.x > 0 ? _largest.x : INFINITY;
    for (Graphic* graphic : _graphics) {
        if (const Vec2 size = graphic->wantedSize(room); size != Vec2()) return size;
    }
    for (const SceneObject* child : object().children()) {
        if (child->active() && child->_rectangle) return child->_rectangle->_size;
    }
    return {};
}

bool Rectangle::fitContent() {
    const Vec2 wanted = wantedSize();
    const auto limited = [](float length, float most) { return most > 0 ? std::min(length, most) : length; };
    const Vec2 growth{_fit == Fit::Height ? 0 : limited(wanted.x, _largest.x) - _size.x,
                      _fit == Fit::Width ? 0 : limited(wanted.y, _largest.y) - _size.y};
    if (length(growth) < 0.01f) return false;
    _anchoredPosition += growth * (_pivot - lerp(_anchors.min, _anchors.max, 0.5f));
    setSizeDelta(_sizeDelta + growth);
    return true;
}

Vec2 Rectangle::offsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }

Vec2 Rectangle::offsetMax() const { return _anchoredPosition + _sizeDelta * (Vec2{1, 1} - _pivot); }

void Rectangle::setOffsets(Vec2 min, Vec2 max) {
    _sizeDelta = max - min;
    _anchoredPosition = min + _sizeDelta * _pivot;
    place();
}

Rect Rectangle::rect() const { return {-_pivot.x * _size.x, -_pivot.y * _size.y, _size.x, _size.y}; }

bool Rectangle::contains(Vec2 screenPoint) const { return rect().contains(toLocal(screenPoint)); }

Vec2 Rectangle::toLocal(Vec2 screenPoint) const {
    // An element is flat, so inverting the matrix in x and y is enough.
    const Matrix matrix = toPixels();
    const float area = matrix.x.x * matrix.y.y - matrix.x.y * matrix.y.x;
    if (area == 0) return {INFINITY, INFINITY};
    const Vec2 way = screenPoint - Vec2{matrix.at.x, matrix.at.y};
    return {(way.x * matrix.y.y - way.y * matrix.y.x) / area, (way.y * matrix.x.x - way.x * matrix.x.y) / area};
}

Vec2 Rectangle::toScreen(Vec2 localPoint) const {
    const Vec3 point = toPixels().point({localPoint.x, localPoint.y, 0});
    return {point.x, point.y};
}

Matrix Rectangle::toPixels() const {
    const Canvas* around = canvas();
    return around ? around->view() * object().toWorld() : object().toWorld();
}

float Rectangle::wayOut() const { return (Screen::current().size().x / canvas()->unit() + _size.x) / 2; }

Canvas* Rectangle::canvas() const {
    for (const SceneObject* place = &object(); place; place = place->parent()) {
        if (place->_rectangle && place->_rectangle->_canvas) return place->_rectangle->_canvas;
    }
    return nullptr;
}

void Rectangle::changed() const {
    Canvas* around = nullptr;
    for (const SceneObject* place = &object(); place; place = place->parent()) {
        const Rectangle* element = place->_rectangle;
        if (!element) continue;
        element->_isLaidOut = false;
        if (!around) around = element->_canvas;
    }
    if (around) around->setChanged();
}

CONTENT(Rectangle, "anchor", _anchors, "pivot", _pivot, "position", _anchoredPosition, "size", _sizeDelta, "margin",
        _margin, "isWide", _isWide, "fit", _fit, "largest", _largest, "isLoose", _isLoose)
