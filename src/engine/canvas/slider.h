#pragma once
#include "engine/canvas/control.h"
#include "engine/scene/prefab.h"

class Slider : public Control, public Draggable {
public:
    float value() const { return _value; }
    void set(float value);
    void setSilently(float value);  // does not call `onChanged`
    Event<float> onChanged;

    void OnPointerDown(const Touch& touch) override;
    bool takesDrag(Vec2 direction) const override;
    void OnDragBegin(const Touch&) override {}
    void OnDrag(const Touch& touch) override { follow(touch); }
    void OnDragEnd(const Touch&) override {}

protected:
    void Awake() override;

    float _value = 0, _min = 0, _max = 1;
    bool _isWhole = false;  // whether the value is always a whole number
    Ref<Rectangle> _knob;   // the knob, which moves between the ends of its parent
    Ref<Rectangle> _fill;   // the filled part of the track, from the left end to the knob
    Action _onChanged;

private:
    void follow(const Touch& touch);
};
