#include "engine/canvas/graphic.h"

void Graphic::Awake() { Rectangle::of(object())._graphics.push_back(this); }

void Graphic::changed() const {
    if (const Rectangle* element = object().rectangle()) element->changed();
}

void Graphic::setColor(const Color& color) {
    if (color == _color) return;
    _color = color;
    changed();
}
