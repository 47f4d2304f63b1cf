#pragma once
#include "core/time/DateTime.h"
#include "engine/base/callback.h"

// The game's clock: server time, counted in ticks of 100 ns since the first day of year 1. The level clock runs while
// a level is played, and only then it calls anybody.
class ITimeService {
public:
    // A clock that is off by less than this changes nothing that a player would notice.
    static constexpr int64_t SlackTicks = 5 * 60 * TicksPerSecond;

    Event<> OnUpdate;                    // each frame: on(_timeService->OnUpdate, &WorkerView::Update)
    Event<int64_t> OnFrameWithoutLevel;  // each other frame in which the time goes on, with its ticks

    // For timers that need not be exact: five of all these callbacks are called in each frame, in turn.
    virtual void AddBatchTick(const Callback<>& callback) = 0;
    virtual void RemoveBatchTick(const Callback<>& callback) = 0;
    virtual void StopTickOnUpdate() = 0;  // stops the level clock; time goes on
    // How long no frame has run. Whoever hears that the program is back learns how long it was away, minimised or
    // asleep.
    virtual double SecondsSinceLastFrame() const = 0;

    int64_t NowTicks() const { return _nowTicks; }
    int64_t DeltaTicks() const { return _deltaTicks; }  // of the last frame
    DateTime Now() const { return DateTime(_nowTicks, DateTimeKind::Utc); }

protected:
    ~ITimeService() = default;
    int64_t _nowTicks = 0, _deltaTicks = 0;
};
