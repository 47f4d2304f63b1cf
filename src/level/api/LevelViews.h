#pragma once
#include "engine/base/callback.h"
#include "presentation/api/WorldSpaceViews.h"

// The floating view that shows the amount of a currency pickup.
class ILevelCurrencyView : public IToggleableView {
public:
    virtual void SetAmount(double amount) = 0;

protected:
    ~ILevelCurrencyView() = default;
};

// The floating view above the worker launcher. Shows the time until the next worker, and that worker's level.
class ISpawnerView : public IToggleableView {
public:
    // A fill of 1 means that a worker is ready, but there is no room for it.
    virtual void SetFill(float normalisedFill, float secondsLeft) = 0;
    virtual void SetLevel(int level) = 0;
    // Sets the number of the level that unlocks the launcher, or 0 if it is already unlocked.
    virtual void SetUnlockLevel(int level) = 0;

protected:
    ~ISpawnerView() = default;
};

// The floating view above the bone that the pet's rival guards. Shows how much longer the pet stays.
class IJubbleBoneView : public IWorldSpaceUIInterpreter {
public:
    virtual void Set(class IJubbleBoneRaceService& raceService) = 0;  // Starts the countdown.
    virtual void Return() = 0;                                        // Stops the countdown.

protected:
    ~IJubbleBoneView() = default;
};

// The floating view above a derizurodoru (blossom). Times are in ticks.
class IDerizurodoruObstacleView : public IWorldSpaceUIInterpreter {
public:
    virtual void SetUIVisuals(const Callback<>& onTriggerButton) = 0;
    virtual void RefreshTimeLeft(bool claimable, int64_t timeTillDestroy, int64_t duration) = 0;
    virtual void FirstTimeSpawnSequence() = 0;

protected:
    ~IDerizurodoruObstacleView() = default;
};
