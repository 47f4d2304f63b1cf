#pragma once
#include "core/time/ITimeService.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"

class DeviceClock;
class IApplicationService;
class IBackendSessionInfo;
class Preferences;

class TimeService : public LivingObject, public ITimeService, public Tickable {
public:
    TimeService();

    void AddBatchTick(const Callback<>& callback) override;
    void RemoveBatchTick(const Callback<>& callback) override;
    void StartTickOnUpdate() { _tickOnUpdate = true; }
    void StopTickOnUpdate() override { _tickOnUpdate = false; }
    bool LevelClockRuns() const { return _tickOnUpdate && !_blockTimeUpdates; }

    double SecondsSinceLastFrame() const override;

    // Sets the clock to server time.
    Task<> SetNowTicks();
    Task<> CatchUpWithServer();  // calls SetNowTicks, then makes the level catch up
    // Like CatchUpWithServer, unless the clock of a running level is off by more than SlackTicks. In that case, leaves
    // the clock unchanged and raises OnFoundWrong.
    Task<> FollowServer();
    Event<> OnFoundWrong;
    Task<bool> SetBetweenLevels();  // waits until no level runs, then sets the clock; returns whether it was behind

    // These functions are for code that simulates offline time. BlockTimeUpdates stops the clock (see ClockHold), and
    // Update then moves it by one step. With `forceNonBatching`, a step calls all batched callbacks.
    void BlockTimeUpdates(bool block) { _blockTimeUpdates = block; }
    void Update(int64_t deltaTicks, int64_t nowTicks, bool forceNonBatching);

    // These members are for testers. Skipped time stays skipped after a restart.
    int64_t TimeDebugMultiplier = 1;
    void SkipActualTime(double secondsToSkip);
    void SkipClockOnly(double secondsToSkip);  // moves the clock, but the level does not catch up

    void Tick() override;

private:
    Task<int64_t> AskForTime();
    Task<> GoOnAfterPause();
    void LetLevelCatchUp();
    void SetClock(int64_t nowTicks);
    void CallNextBatch();
    void SaveDebugTime();

    std::vector<Callback<>> _onBatchedUpdate;
    size_t _nextBatched = 0;
    bool _tickOnUpdate = false, _blockTimeUpdates = false, _useLocalTime = false;
    double _debugLocalTimeSaveTimer = 0;
    double _lastFrame = 0;  // time before this moment is already counted; in seconds of the device clock
    double _lastTick = 0;   // when Tick was last called, in seconds of the device clock
    Inject<DeviceClock> _deviceClock;
    Inject<IApplicationService> _applicationService;
    Inject<Preferences> _preferences;
    Inject<IBackendSessionInfo> _backendSession;
};

// Stops the clock for the lifetime of this object.
class ClockHold {
public:
    explicit ClockHold(TimeService& clock) : _clock(&clock) { clock.BlockTimeUpdates(true); }
    ClockHold(const ClockHold&) = delete;
    ~ClockHold() {
        if (_clock) _clock->BlockTimeUpdates(false);
    }

private:
    Ref<TimeService> _clock;
};
