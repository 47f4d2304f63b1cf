#pragma once

// Animates the opening and closing of the panel on the same object. Without an animation handler, a panel appears and
// disappears immediately.
class IPanelAnimationHandler {
public:
    virtual void TurnOn() = 0;
    virtual void TurnOff() = 0;
    virtual bool IsTurning() const = 0;  // whether an animation is running; the panel waits until it has finished

protected:
    ~IPanelAnimationHandler() = default;
};
