#include "engine/canvas/canvas.h"

#include <cmath>

#include "engine/canvas/control.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/group.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/screen.h"
#include "engine/draw/painter.h"

Canvas::~Canvas() { delete _drawing; }

void Canvas::Awake() {
    Rectangle::of(object())._canvas = this;
    _number = Screen::current()._canvasesMade++;
    _layerPlace = Screen::current().placeOfLayer(_layer);
    if (_space == CanvasSpace::World || !isOutermost()) return;
    on(Screen::current().onResized, &Canvas::fitToScreen);
    fitToScreen();
}

void Canvas::OnEnable() {
    setChanged();
    Screen::current().add(this);
}

void Canvas::OnDisable() { Screen::current().remove(this); }

bool Canvas::isOutermost() const {
    const SceneObject* parent = object().parent();
    return !parent || !parent->rectangle() || !parent->rectangle()->canvas();
}

void Canvas::fitToScreen() {
    const Rect area = Screen::current().area();
    const Vec2 units = _isLandscape ? Vec2{1920, 1080} : Vec2{1080, 1920};
    const float width = area.width / units.x, height = area.height / units.y;
    const float scale = _isScaled ? std::pow(width, 1 - _matchHeight) * std::pow(height, _matchHeight) : 1;
    object().setLocalScale({scale, scale, scale});
    object().rectangle()->setSize(area.size() / scale);
    object().setPosition({area.center().x, area.center().y, 0});
}

void Canvas::setLayer(std::string layer) {
    _layer = std::move(layer);
    _layerPlace = Screen::current().placeOfLayer(_layer);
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

// What belongs to a canvas: all active elements below it, without those of canvases inside it.
template <class Visit>
void Canvas::visit(const SceneObject& object, Visit visit) const {
    Rectangle* element = object.rectangle();
    if (!object.active() || (element && element->_canvas && element->_canvas != this)) return;
    visit(object, element, [&] {
        for (const SceneObject* child : object.children())
            this->visit(*child, visit);
    });
}

void Canvas::layOut() {
    visit(object(), [](const SceneObject&, Rectangle* element, auto inside) {
        if (element && element->_layout && element->_layout->running()) element->_layout->rebuild();
        inside();
    });
}

void Canvas::findHits(SceneObject& object, Vec2 screenPoint, std::vector<Hit>& hits) const {
    Rectangle* element = object.rectangle();
    if (!object.active() || (element && element->_canvas && element->_canvas != this)) return;
    if (element) {
        if (element->_mask && element->_mask->hides(screenPoint)) return;
        if (element->_group && element->_group->running() && !element->_group->blocksTouches()) return;
    }
    for (size_t i = object.children().size(); i-- > 0;)
        findHits(*object.children()[i], screenPoint, hits);
    if (!element) return;
    bool isSolid = false;
    for (Graphic* graphic : element->_graphics)
        isSolid |= graphic->running() && graphic->takesPresses();
    if (isSolid && element->contains(screenPoint)) {
        hits.push_back({&object, true});
    } else if (element->_control && element->_control->isNear(screenPoint)) {
        hits.push_back({&object, false});
    }
}

void Canvas::record(Painter& painter) {
    float alpha = 1;
    const auto alphaOf = [](const Rectangle* element) {
        return element && element->_group && element->_group->running() ? element->_group->alpha() : 1;
    };
    for (const SceneObject* above = object().parent(); above; above = above->parent())
        alpha *= alphaOf(above->rectangle());
    if (!_drawing) _drawing = new Drawing;
    painter.begin(*_drawing, unit());
    visit(object(), [&](const SceneObject& place, Rectangle* element, auto inside) {
        const float alphaAround = alpha;
        alpha *= alphaOf(element);
        if (alpha > 0) {
            const Mask* mask = element && element->_mask && element->_mask->running() ? element->_mask : nullptr;
            if (mask || (element && !element->_graphics.empty())) painter.setTransform(view() * place.toWorld());
            if (mask) mask->begin(painter);
            for (size_t i = 0; element && i < element->_graphics.size(); ++i) {
                Graphic& graphic = *element->_graphics[i];
                painter.setAlpha(alpha * graphic.color().a);
                if (graphic.running()) graphic.paint(painter);
            }
            inside();
            if (mask) painter.pop();
        }
        alpha = alphaAround;
    });
    painter.end();
}

CONTENT(Canvas, "space", _space, "layer", _layer, "order", _order, "isLandscape", _isLandscape, "isScaled", _isScaled,
        "matchHeight", _matchHeight, "takesPresses", _takesPresses)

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
