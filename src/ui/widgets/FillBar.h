#pragma once
#include "engine/animation/tween.h"
#include "engine/canvas/rectangle.h"

// A progress bar that can animate its changes.
class FillBar : public Component {
public:
    float Amount() const { return _amount; }  // from 0 to 1
    void SetAmount(float amount);
    void FillTo(float amount) { FillTo(amount, _filling); }  // animates the fill to the new amount
    void FillTo(float amount, const Timing& timing);

protected:
    void Awake() override { SetAmount(_amount); }

    float _amount = 0;
    Ref<Rectangle> _fill;  // stretches from its parent's left edge to the amount
    Ref<Rectangle> _end;   // optional element at the end of the fill
    Timing _filling{0.3};

private:
    void Show(float amount);
    float _shown = 0;
    Motion _motion;
};
