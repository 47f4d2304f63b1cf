#pragma once
#include "engine/base/callback.h"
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
    virtual void SetUnlockLevel(int level) = 0;  // the quarry that brings it; 0 once it works

protected:
    ~ISpawnerView() = default;
};

// What floats over the bone of the race.
class IJubbleBoneView : public IWorldSpaceUIInterpreter {
public:
    virtual void Set(class IJubbleBoneRaceService& raceService) = 0;  // begins to count down
    virtual void Return() = 0;                                        // leaves off

protected:
    ~IJubbleBoneView() = default;
};

// What floats over a derizurodoru. Times are ticks.
class IDerizurodoruObstacleView : public IWorldSpaceUIInterpreter {
public:
    virtual void SetUIVisuals(const Callback<>& onTriggerButton) = 0;
    virtual void RefreshTimeLeft(bool claimable, int64_t timeTillDestroy, int64_t duration) = 0;
    virtual void FirstTimeSpawnSequence() = 0;

protected:
    ~IDerizurodoruObstacleView() = default;
};
