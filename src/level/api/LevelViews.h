#pragma once
#include "presentation/api/WorldSpaceViews.h"

// The amount that floats over currency on the ground.
class ILevelCurrencyView : public IToggleableView {
public:
    virtual void SetAmount(double amount) = 0;

protected:
    ~ILevelCurrencyView() = default;
};

// What floats over the launcher: the time to its next worker, and that worker's level.
class ISpawnerView : public IToggleableView {
public:
    virtual void SetFill(float normalisedFill, float secondsLeft) = 0;  // above 1 and below 0 when it is overdue
    virtual void SetLevel(int level) = 0;

protected:
    ~ISpawnerView() = default;
};
