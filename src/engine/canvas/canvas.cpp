#include "engine/canvas/canvas.h"

#include <cmath>
#include <tuple>

#include "engine/canvas/control.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/group.h"
#include "engine/canvas/screen.h"
#include "engine/draw/bounding_box.h"
#include "engine/draw/painter.h"

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

void Canvas::Awake() {
    Rectangle::of(object())._canvas = this;
    _number = Screen::current()._canvasesMade++;
    _layerIndex = Screen::current().placeOfLayer(_layer);
    if (_space == CanvasSpace::World || !isOutermost()) return;
    on(Screen::current().onResized, &Canvas::fitToScreen);
    fitToScreen();
}

void Canvas::OnEnable() {
    setChanged();
    if (!_isMerged) Screen::current().add(this);
}

void Canvas::OnDisable() {
    Screen::current().remove(this);
    if (_drawing) _drawing->letGo();
}

void Canvas::setMerged(bool merged) {
    _isMerged = merged;
    object().rectangle()->_canvas = merged ? nullptr : this;
    OnDisable();
    if (running()) OnEnable();
    if (!isOutermost()) object().parent()->rectangle()->changed();
}

bool Canvas::isOutermost() const {
    const SceneObject* parent = object().parent();
    return !parent || !parent->rectangle() || !parent->rectangle()->canvas();
}

// Returns the canvas relative to which this one is sorted. Null for an outermost canvas, and for one with its own layer
// or space.
const Canvas* Canvas::outer() const {
    if (_host) return _host.get();
    for (const SceneObject* place = object().parent(); place; place = place->parent()) {
        const Canvas* canvas = place->rectangle() ? place->rectangle()->_canvas : nullptr;
        if (!canvas) continue;
        return canvas->_space == _space && (_layer == "Default" || _layer == canvas->_layer) ? canvas : nullptr;
    }
    return nullptr;
}

// Returns whether this canvas is drawn before the other. Walks up from both until the two have the same outer(), or one
// is the outer() of the other.
bool Canvas::liesBehind(const Canvas& other) const {
    const auto depth = [](const Canvas* canvas) {
        int depth = 0;
        while ((canvas = canvas->outer())) ++depth;
        return depth;
    };
    const Canvas *a = this, *b = &other;
    int deeper = depth(a) - depth(b);
    for (; deeper > 0; --deeper) {
        if (a->outer() == b) return a->_order < 0;
        a = a->outer();
    }
    for (; deeper < 0; ++deeper) {
        if (b->outer() == a) return b->_order >= 0;
        b = b->outer();
    }
    while (a->outer() != b->outer()) {
        a = a->outer();
        b = b->outer();
    }
    const auto rank = [](const Canvas* canvas) {
        const int layer = canvas->outer() ? 0 : canvas->_layerIndex;
        return std::tuple(canvas->_space == CanvasSpace::Screen, layer, canvas->_order, canvas->_number);
    };
    return rank(a) < rank(b);
}

void Canvas::fitToScreen() {
    const Rect area = Screen::current().area();
    const Vec2 units = _isLandscape ? Vec2{1920, 1080} : Vec2{1080, 1920};
    // On a screen taller than 9:16, the interface gets more room instead of larger elements.
    const float width = area.width / units.x, height = std::min(area.height, area.width * 16 / 9) / units.y;
    const float scale = _isScaled ? std::pow(width, 1 - _matchHeight) * std::pow(height, _matchHeight) : 1;
    object().setLocalScale({scale, scale, scale});
    object().rectangle()->setSize(area.size() / scale);
    object().setPosition({area.center().x, area.center().y, 0});
}

void Canvas::setLayer(std::string layer) {
    _layer = std::move(layer);
    _layerIndex = Screen::current().placeOfLayer(_layer);
    Screen::current().sort();
}

void Canvas::setOrder(int order) {
    _order = order;
    Screen::current().sort();
}

const Matrix& Canvas::view() const {
    static constexpr Matrix none;
    return _space == CanvasSpace::World ? Screen::current().view() : none;
}

float Canvas::unit() const {
    const Vec3 side = view().direction(object().toWorld().x);
    return std::hypot(side.x, side.y);
}

float Canvas::restingUnit() const {
    return isOutermost() ? unit() : object().parent()->rectangle()->canvas()->restingUnit();
}

// Returns whether an object is active and is not itself a nested canvas.
bool Canvas::owns(const SceneObject& object) const {
    const Rectangle* element = object.rectangle();
    return object.active() && !(element && element->_canvas && element->_canvas != this);
}

void Canvas::findHits(SceneObject& object, Vec2 screenPoint, std::vector<Hit>& hits) const {
    if (!owns(object)) return;
    const Rectangle* element = object.rectangle();
    if (element) {
        if (element->_mask && element->_mask->hides(screenPoint)) return;
        if (element->_group && element->_group->isTransparent()) return;
    }
    // A pressed button draws its children lower. They are still hit-tested at their normal positions, or the finger
    // would slip off at the upper edge.
    const float sunk = element && element->_control ? element->_control->sunk() : 0;
    const Vec2 inside = sunk == 0 ? screenPoint : element->toScreen(element->toLocal(screenPoint) - Vec2{0, sunk});
    for (size_t i = object.children().size(); i-- > 0;) findHits(*object.children()[i], inside, hits);
    if (!element) return;
    bool isSolid = false;
    for (Graphic* graphic : element->_graphics) isSolid |= graphic->running() && graphic->takesPresses();
    if (isSolid && element->contains(screenPoint)) {
        hits.push_back({&object, true});
    } else if (element->_control && element->_control->isNear(screenPoint)) {
        hits.push_back({&object, false});
    }
}

// Returns whether any part of an element may be visible in the window. Text may overflow its element by up to the
// element's own size. An absurdly large element counts as invisible.
static bool comesNear(const Rect& element, const Rect& window) {
    static constexpr float largest = 1e5f;
    const Vec2 offset = element.center() - window.center(), reach = element.size() * 1.5f + window.size() / 2;
    return std::abs(offset.x) < reach.x && std::abs(offset.y) < reach.y && std::max(reach.x, reach.y) < largest;
}

static Rect pixelsOf(const Rectangle& element) {
    const Rect rect = element.rect();
    BoundingRect extent;
    for (int i = 0; i < 4; ++i) extent.include(element.toScreen(rect.corner(i)));
    return extent.rect();
}

float Canvas::shownAlpha() const {
    float alpha = 1;
    for (const SceneObject* above = object().parent(); above; above = above->parent()) {
        if (above->rectangle() && above->rectangle()->_group) alpha *= above->rectangle()->_group->shownAlpha();
    }
    return alpha;
}

// Prefetches the sprites and glyphs that the canvas needs: other cores render them while the world is being drawn.
// Called before the canvas is first drawn at the window's current size.
void Canvas::prefetch(Painter& painter) {
    const Vec2 screen = Screen::current().size();
    painter.prefetch(restingUnit(), [&] { paint(painter, object(), shownAlpha(), {0, 0, screen.x, screen.y}); });
}

void Canvas::record(Painter& painter, bool isCovered, PixelRegion& changes) {
    if (!_drawing) _drawing = std::make_unique<Drawing>();
    _isVeil = false;
    const Vec2 screen = Screen::current().size();
    // Sprites and glyphs are rendered for the canvas's size at rest. So a popup that scales up does not need new ones
    // in every frame.
    const float unit = restingUnit();
    const auto show = [&] {
        painter.pushClip({0, 0, screen.x / unit, screen.y / unit});
        paint(painter, object(), shownAlpha(), {0, 0, screen.x, screen.y});
        painter.pop();
    };
    if (isCovered) painter.prepare(unit, show);
    painter.record(*_drawing, unit, changes, show);
}

void Canvas::paint(Painter& painter, const SceneObject& object, float alpha, Rect window) {
    if (!owns(object)) return;
    const Rectangle* element = object.rectangle();
    if (element && element->_group) alpha *= element->_group->shownAlpha();
    if (alpha <= 0 && !painter.prepares()) return;
    const Mask* mask = element && element->_mask && element->_mask->running() ? element->_mask : nullptr;
    if (mask) {
        window = window.intersection(pixelsOf(*element));
        painter.setTransform(view() * object.toWorld());
        mask->begin(painter);
    }
    if (element && !element->_graphics.empty()) {
        static constexpr float veiling = 0.7f;
        const Rect pixels = pixelsOf(*element);
        const Rect seen = pixels.intersection(window);
        const auto mayBeSeen = [&](Graphic::Reach reach) {
            if (reach == Graphic::Reach::Within) return seen.width > 0 && seen.height > 0;
            return reach == Graphic::Reach::Anywhere || comesNear(pixels, window);
        };
        const bool fillsAll = seen == window;
        painter.setTransform(view() * object.toWorld());
        for (Graphic* graphic : element->_graphics) {
            // A fully transparent graphic only takes touches. Painting it would cost as much as any other.
            if (!graphic->running() || graphic->color().a <= 0 || !mayBeSeen(graphic->reach())) continue;
            painter.setAlpha(alpha * graphic->color().a);
            _isVeil |= fillsAll && graphic->isPlain() && alpha * graphic->color().a > veiling;
            graphic->paint(painter);
        }
    }
    for (const SceneObject* child : object.children()) paint(painter, *child, alpha, window);
    if (mask) painter.pop();
}

CONTENT(Canvas, "space", _space, "layer", _layer, "order", _order, "isLandscape", _isLandscape, "isScaled", _isScaled,
        "matchHeight", _matchHeight, "coversAll", _coversAll, "takesPresses", _takesPresses)

void SafeArea::Awake() {
    on(Screen::current().onResized, &SafeArea::fit);
    fit();
}

void SafeArea::fit() {
    Rectangle& element = Rectangle::of(object());
    const Canvas* canvas = element.canvas();
    if (!canvas) return;
    const Rect area = Screen::current().area(), safe = Screen::current().safeArea();
    const float unit = canvas->unit();
    element.setAnchors({0, 0}, {1, 1});
    element.setOffsets(Vec2{safe.x - area.x, safe.y - area.y} / unit,
                       Vec2{safe.right() - area.right(), safe.top() - area.top()} / unit);
}
CONTENT(SafeArea)
