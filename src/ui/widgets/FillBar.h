#pragma once
#include "engine/animation/tween.h"
#include "engine/canvas/rectangle.h"

// Shows how much of something there is, by the length of its fill.
class FillBar : public Component {
public:
    float Amount() const { return _amount; }  // from 0 to 1
    void SetAmount(float amount);
    void FillTo(float amount) { FillTo(amount, _filling); }  // lets the fill grow or shrink to the amount
    void FillTo(float amount, const Timing& timing);

protected:
    void Awake() override { SetAmount(_amount); }

    float _amount = 0;
    Ref<Rectangle> _fill;  // reaches from the left end of its parent to the amount
    Ref<Rectangle> _end;   // an element that stands at the end of the fill, if there is one
    Timing _filling{0.3};

private:
    void Show(float amount);
    float _shown = 0;
    Motion _motion;
};
