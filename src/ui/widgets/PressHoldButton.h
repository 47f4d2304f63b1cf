#pragma once
#include "engine/canvas/button.h"
#include "engine/math/curve.h"

// A button that clicks again and again while it is held, faster and faster.
class PressHoldButton : public Button {
public:
    static constexpr int MAX_RAISE_PER_FRAME = 25;
    PressHoldButton();
    int ClickProgression() const { return _clickProgression; }  // how often the button has clicked in this hold

    void OnPointerDown(const Touch& touch) override;
    void OnPointerClick(const Touch& touch) override;  // does nothing if holding the button has already clicked

protected:
    void Update() override;
    Curve IntervalCurve;  // seconds until the next click, by the number of clicks so far

private:
    float _timer = 0;
    int _clickProgression = 0;
};
