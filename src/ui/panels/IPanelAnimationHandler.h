#pragma once

// Moves the panel beside it in and out. A panel without such a component appears and vanishes at once.
class IPanelAnimationHandler {
public:
    virtual void TurnOn() = 0;
    virtual void TurnOff() = 0;
    virtual bool IsTurning() const = 0;  // the panel waits until this is false

protected:
    ~IPanelAnimationHandler() = default;
};
