#pragma once
#include "core/time/DateTime.h"
#include "engine/base/callback.h"

// The game's clock: server time, counted in ticks of 100 ns since the first day of year 1. The level clock runs while a
// level is played, and calls OnUpdate and the batched callbacks.
class ITimeService {
public:
    // A clock that is off by less than this changes nothing that a player would notice.
    static constexpr int64_t SlackTicks = 5 * 60 * TicksPerSecond;

    // Called in each frame while the level clock runs: on(_timeService->OnUpdate, &WorkerView::Update)
    Event<> OnUpdate;
    // Called with the ticks of each frame in which time goes on without a level.
    Event<int64_t> OnFrameWithoutLevel;

    // Adds a callback for a timer that need not be exact: each frame calls only the next few of these callbacks.
    virtual void AddBatchTick(const Callback<>& callback) = 0;
    virtual void RemoveBatchTick(const Callback<>& callback) = 0;
    virtual void StopTickOnUpdate() = 0;  // stops the level clock; time goes on
    // Returns the real time since the last frame. After a break it says how long the program was minimised or asleep.
    virtual double SecondsSinceLastFrame() const = 0;

    int64_t NowTicks() const { return _nowTicks; }
    int64_t DeltaTicks() const { return _deltaTicks; }  // the ticks of the last frame
    DateTime Now() const { return DateTime(_nowTicks, DateTimeKind::Utc); }

protected:
    ~ITimeService() = default;
    int64_t _nowTicks = 0, _deltaTicks = 0;
};
