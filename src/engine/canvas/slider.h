#pragma once
#include "engine/canvas/control.h"
#include "engine/scene/template.h"

// A value between two ends that a finger sets along a track.
class Slider : public Control, public Draggable {
public:
    float value() const { return _value; }
    void set(float value);
    void setSilently(float value);  // tells nobody
    Event<float> onChanged;

    void OnPointerDown(const Touch& touch) override;
    bool takesDrag(Vec2 direction) const override;
    void OnDragBegin(const Touch&) override {}
    void OnDrag(const Touch& touch) override { follow(touch); }
    void OnDragEnd(const Touch&) override {}

protected:
    void Awake() override;

    float _value = 0, _min = 0, _max = 1;
    bool _isWhole = false;  // only whole numbers
    Ref<Rectangle> _knob;   // moves between the ends of the object around it
    Ref<Rectangle> _fill;   // reaches from the left end to the knob
    Action _onChanged;

private:
    void follow(const Touch& touch);
};
