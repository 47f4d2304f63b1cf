#include "engine/canvas/group.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/canvas/screen.h"
#include "engine/draw/painter.h"
#include "engine/draw/sprites.h"

void CanvasGroup::Awake() { Rectangle::of(object())._group = this; }

void CanvasGroup::OnEnable() {
    if (_sight == Sight::Unasked) appear(_sight);
    changed();
}

void CanvasGroup::setAlpha(float alpha) {
    if (alpha == _alpha) return;
    _alpha = alpha;
    changed();
}

void CanvasGroup::changed() {
    object().rectangle()->changed();
    // The canvases inside this group fade with it.
    for (Canvas* canvas : Screen::current().canvases()) {
        for (SceneObject* above = canvas->object().parent(); above; above = above->parent()) {
            if (above == &object()) canvas->setChanged();
        }
    }
}

void CanvasGroup::appear(Sight sight) {
    _sight = sight;
    _seenSince = Game::current().realTime();
}

CanvasGroup::Use CanvasGroup::useOf(const SceneObject& object) {
    Use use = Use::Now;
    for (const SceneObject* place = &object; place; place = place->parent()) {
        const CanvasGroup* group = place->rectangle() ? place->rectangle()->_group : nullptr;
        if (group && group->running()) use = std::min(use, group->_use);
    }
    return use;
}

void Mask::Awake() { Rectangle::of(object())._mask = this; }

void Mask::OnEnable() { object().rectangle()->changed(); }

void Mask::OnDisable() { object().rectangle()->changed(); }

Rect Mask::area() const {
    const Rect whole = object().rectangle()->rect();
    return {whole.x + _margin.left, whole.y + _margin.bottom, whole.width - _margin.left - _margin.right,
            whole.height - _margin.top - _margin.bottom};
}

bool Mask::hides(Vec2 screenPoint) const {
    return running() && !area().contains(object().rectangle()->toLocal(screenPoint));
}

void Mask::setFading(float low, float high) {
    if (low == _fadingLow && high == _fadingHigh) return;
    _fadingLow = low;
    _fadingHigh = high;
    object().rectangle()->changed();
}

void Mask::begin(Painter& painter) const {
    if (_sprite.empty()) {
        painter.pushClip(area(), _fadingLow, _fadingHigh);
    } else {
        painter.pushMask(Screen::current().sprites().find(_sprite), area());
    }
}

CONTENT(CanvasGroup, "alpha", _alpha, "blocksTouches", _blocksTouches, "sight", _sight)
CONTENT(Mask, "sprite", _sprite, "margin", _margin)
