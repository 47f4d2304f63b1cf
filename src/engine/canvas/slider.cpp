#include "engine/canvas/slider.h"

#include <cmath>

#include "engine/data/content.h"

void Slider::Awake() {
    Control::Awake();
    setSilently(_value);
}

void Slider::setSilently(float value) {
    if (_isWhole) value = std::round(value);
    _value = clamp(value, _min, std::max(_min, _max));
    const float share = _max > _min ? (_value - _min) / (_max - _min) : 0;
    if (_knob) _knob->setAnchors({share, _knob->anchorMin().y}, {share, _knob->anchorMax().y});
    if (_fill) _fill->setAnchors(_fill->anchorMin(), {share, _fill->anchorMax().y});
}

void Slider::set(float value) {
    const float before = _value;
    setSilently(value);
    if (_value == before) return;
    const Ref<Slider> alive = this;
    _onChanged();
    if (alive) onChanged(_value);
}

void Slider::follow(const Touch& touch) {
    if (!usable()) return;
    const SceneObject* around = _knob ? _knob->object().parent() : nullptr;
    const Rectangle& track = around && around->rectangle() ? *around->rectangle() : *object().rectangle();
    const float place = track.toLocal(touch.position).x - track.rect().x;
    set(_min + (_max - _min) * clamp(place / track.size().x, 0.f, 1.f));
}

void Slider::OnPointerDown(const Touch& touch) {
    Control::OnPointerDown(touch);
    follow(touch);
}

bool Slider::takesDrag(Vec2 direction) const { return std::abs(direction.x) >= std::abs(direction.y); }

CONTENT(Slider, "value", _value, "min", _min, "max", _max, "isWhole", _isWhole, "knob", _knob, "fill", _fill,
        "onChanged", _onChanged, "interactable", _interactable)
