#pragma once
#include "engine/animation/tween.h"
#include "engine/canvas/rectangle.h"

// Shows how much of something there is, by the length of its fill.
class FillBar : public Component {
public:
    float Amount() const { return _amount; }  // from 0 to 1
    void SetAmount(float amount);
    void FillTo(float amount) { FillTo(amount, _filling); }  // takes its time
    void FillTo(float amount, const Timing& timing);

protected:
    void Awake() override { SetAmount(_amount); }

    float _amount = 0;
    Ref<Rectangle> _fill;  // from the left end of the object around it to as far as it goes
    Ref<Rectangle> _end;   // stands there, if there is one
    Timing _filling{0.3};

private:
    void Show(float amount);
    float _shown = 0;
    Motion _motion;
};
