#pragma once
#include "core/time/DateTime.h"
#include "engine/base/callback.h"

// The game's clock: server time, counted in ticks of 100 ns since the first day of year 1. The level clock runs while a
// level is played, and calls OnUpdate and the batched callbacks.
class ITimeService {
public:
    // Clock errors up to this size are corrected without reloading the level.
    static constexpr int64_t SlackTicks = 5 * 60 * TicksPerSecond;

    // Called in each frame while the level clock runs: on(_timeService->OnUpdate, &WorkerView::Update)
    Event<> OnUpdate;
    // Called every frame while time passes but the level clock is stopped, with the frame's length in ticks.
    Event<int64_t> OnFrameWithoutLevel;

    // Adds a callback that need not run every frame. These callbacks are called round-robin, a few per frame.
    virtual void AddBatchTick(const Callback<>& callback) = 0;
    virtual void RemoveBatchTick(const Callback<>& callback) = 0;
    virtual void StopTickOnUpdate() = 0;  // stops the level clock; Now() still advances
    // Returns the real time since the previous frame. After a pause, this is how long the program was minimised or
    // asleep.
    virtual double SecondsSinceLastFrame() const = 0;

    int64_t NowTicks() const { return _nowTicks; }
    int64_t DeltaTicks() const { return _deltaTicks; }  // length of the most recent frame of the level clock
    DateTime Now() const { return DateTime(_nowTicks, DateTimeKind::Utc); }

protected:
    ~ITimeService() = default;
    int64_t _nowTicks = 0, _deltaTicks = 0;
};
