#pragma once
#include "engine/canvas/button.h"
#include "engine/math/curve.h"

// A button that clicks repeatedly while it is held, faster and faster.
class PressHoldButton : public Button {
public:
    static constexpr int MAX_RAISE_PER_FRAME = 25;
    PressHoldButton();
    // Returns the number of automatic clicks since the button was pressed.
    int ClickProgression() const { return _clickProgression; }

    void OnPointerDown(const Touch& touch) override;
    void OnPointerClick(const Touch& touch) override;  // ignored if the button has clicked while it was held

protected:
    void Update() override;
    Curve IntervalCurve;  // seconds until the next click, by the number of clicks so far

private:
    float _timer = 0;
    int _clickProgression = 0;
};
