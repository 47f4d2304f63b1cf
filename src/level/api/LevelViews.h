#pragma once
#include "engine/base/callback.h"
#include "presentation/api/WorldSpaceViews.h"

// The view that shows the amount of currency on the ground.
class ILevelCurrencyView : public IToggleableView {
public:
    virtual void SetAmount(double amount) = 0;

protected:
    ~ILevelCurrencyView() = default;
};

// The view over the launcher. It shows the time until the next worker, and that worker's level.
class ISpawnerView : public IToggleableView {
public:
    // If the worker is overdue, the fill is above 1 and the seconds are below 0.
    virtual void SetFill(float normalisedFill, float secondsLeft) = 0;
    virtual void SetLevel(int level) = 0;
    // Takes the number of the level that unlocks the launcher, or 0 once it is unlocked.
    virtual void SetUnlockLevel(int level) = 0;

protected:
    ~ISpawnerView() = default;
};

// The view that floats over the bone that the pet's rival guards. It shows for how long the pet stays.
class IJubbleBoneView : public IWorldSpaceUIInterpreter {
public:
    virtual void Set(class IJubbleBoneRaceService& raceService) = 0;  // Begins to count down.
    virtual void Return() = 0;                                        // Stops the countdown.

protected:
    ~IJubbleBoneView() = default;
};

// The view that floats over a derizurodoru. Times are in ticks.
class IDerizurodoruObstacleView : public IWorldSpaceUIInterpreter {
public:
    virtual void SetUIVisuals(const Callback<>& onTriggerButton) = 0;
    virtual void RefreshTimeLeft(bool claimable, int64_t timeTillDestroy, int64_t duration) = 0;
    virtual void FirstTimeSpawnSequence() = 0;

protected:
    ~IDerizurodoruObstacleView() = default;
};
