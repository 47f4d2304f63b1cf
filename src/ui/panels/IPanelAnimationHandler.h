#pragma once

// Moves a panel in and out. It stands beside the panel; a panel without one appears and vanishes at once.
class IPanelAnimationHandler {
public:
    virtual void TurnOn() = 0;
    virtual void TurnOff() = 0;
    virtual bool IsTurning() const = 0;  // the panel waits until this is false

protected:
    ~IPanelAnimationHandler() = default;
};
