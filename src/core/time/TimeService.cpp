#include "core/time/TimeService.h"

#include <algorithm>
#include <utility>

#include "backend/api/IBackendSessionInfo.h"
#include "core/application/IApplicationService.h"
#include "core/save/SaveMessages.h"
#include "core/time/TimeMessages.h"
#include "core/util/SavePreferences.h"
#include "engine/base/attempt.h"
#include "engine/storage/preferences.h"
#include "outside/DeviceClock.h"

// Stores how many seconds the game's clock was ahead of the device's when a tester last changed it.
static constexpr const char* DebugLocalTimeDifKey = "DebugLocalTimeDif";

static constexpr size_t BatchSize = 5;

// Calls a callback. Exceptions are only logged, so that the other callbacks are still called.
static void Call(const Callback<>& callback) { attempt(callback, "TimeService"); }

TimeService::TimeService() {
    _lastFrame = _lastTick = _deviceClock->Seconds();
    _nowTicks = _deviceClock->UtcTicks();
    on([this](const DebugUseLocalTimeEvent& message) { _useLocalTime = message.UseLocalTime; });
    on(_applicationService->OnApplicationPaused, &TimeService::GoOnAfterPause);
}

void TimeService::AddBatchTick(const Callback<>& callback) { _onBatchedUpdate.push_back(callback); }

void TimeService::RemoveBatchTick(const Callback<>& callback) {
    const auto found = std::ranges::find(_onBatchedUpdate, callback);
    if (found == _onBatchedUpdate.end()) return;
    if (size_t(found - _onBatchedUpdate.begin()) < _nextBatched) --_nextBatched;
    _onBatchedUpdate.erase(found);
}

double TimeService::SecondsSinceLastFrame() const { return std::max(_deviceClock->Seconds() - _lastFrame, 0.0); }

void TimeService::Tick() {
    const double now = _deviceClock->Seconds(), lastTick = std::exchange(_lastTick, now);
    if (_blockTimeUpdates) return;
    // If the computer slept during this frame, do not count that time yet. The program notices the pause in the next
    // frame, and then gets its length from SecondsSinceLastFrame.
    _lastFrame = std::max(_lastFrame, std::min(now, lastTick + Game::current().realFrameTime()));
    // Without the level clock, use real time: a mini-game may be paused for long while server time passes.
    const double seconds = _tickOnUpdate ? Game::current().frameTime() : Game::current().realFrameTime();
    const int64_t delta = SecondsToTicks(seconds);
    _nowTicks += delta * TimeDebugMultiplier;
    _tickOnUpdate ? Update(delta, _nowTicks, false) : OnFrameWithoutLevel(delta * TimeDebugMultiplier);
    if (TimeDebugMultiplier < 2) return;
    _debugLocalTimeSaveTimer += seconds;
    if (_debugLocalTimeSaveTimer < 1) return;
    _debugLocalTimeSaveTimer = 0;
    SaveDebugTime();
}

void TimeService::Update(int64_t deltaTicks, int64_t nowTicks, bool forceNonBatching) {
    _nowTicks = nowTicks;
    _deltaTicks = deltaTicks;
    if (forceNonBatching) {
        for (size_t i = 0; i < _onBatchedUpdate.size(); ++i) Call(_onBatchedUpdate[i]);
    } else {
        CallNextBatch();
    }
    OnUpdate();
}

// Calls the next few callbacks, which may add or remove callbacks.
void TimeService::CallNextBatch() {
    if (_nextBatched >= _onBatchedUpdate.size()) {
        _nextBatched = 0;
        const auto hasNoOwner = [](const Callback<>& callback) { return !callback; };
        std::erase_if(_onBatchedUpdate, hasNoOwner);
    }
    const size_t left = std::min(_onBatchedUpdate.size() - _nextBatched, BatchSize);
    for (size_t i = 0; i < left && _nextBatched < _onBatchedUpdate.size(); ++i) Call(_onBatchedUpdate[_nextBatched++]);
}

Task<int64_t> TimeService::AskForTime() {
    if (_preferences->has("Debug_UseLocalTime")) _useLocalTime = true;
    int64_t now;
    if (_useLocalTime)
        now = _deviceClock->UtcTicks();
    else
        now = co_await _backendSession->GetServerTimeTicks();
    co_return now + SecondsToTicks(_preferences->getFloat(DebugLocalTimeDifKey));
}

Task<> TimeService::SetNowTicks() {
    const int64_t now = co_await AskForTime();
    if (!_blockTimeUpdates) SetClock(now);
}

void TimeService::SetClock(int64_t nowTicks) {
    const int64_t before = std::exchange(_nowTicks, nowTicks);
    _lastFrame = _deviceClock->Seconds();  // the time up to now is already counted
    if (nowTicks < before) publish(ClockSetBackEvent{});
    if (nowTicks > before) publish(ClockSetForwardEvent{});
}

Task<> TimeService::CatchUpWithServer() {
    co_await SetNowTicks();
    LetLevelCatchUp();
}

Task<> TimeService::FollowServer() {
    const int64_t now = co_await AskForTime();
    const int64_t wrongBy = now - _nowTicks - SecondsToTicks(SecondsSinceLastFrame());
    if (!LevelClockRuns() || std::abs(wrongBy) <= SlackTicks) co_return co_await CatchUpWithServer();
    OnFoundWrong();
}

Task<bool> TimeService::SetBetweenLevels() {
    co_await until([this] { return !_tickOnUpdate && !_blockTimeUpdates; });
    const int64_t now = co_await AskForTime();
    const bool wasBehind = now > _nowTicks;
    SetClock(now);
    co_return wasBehind;
}

// Makes a running level catch up with the clock. A level that is still starting handles its offline time itself.
void TimeService::LetLevelCatchUp() {
    if (LevelClockRuns()) publish(TriggerTimeSkipEvent{});
}

// Waits a frame first, because after a long pause ReturnToGamePopup reloads the level, which then handles the offline
// time itself. Until the server responds, the length of the pause comes from the device's clock.
Task<> TimeService::GoOnAfterPause() {
    co_await nextFrame();
    Task<> server = FollowServer();
    if (server.running() && !_blockTimeUpdates) {
        SetClock(_nowTicks + SecondsToTicks(SecondsSinceLastFrame()));
        LetLevelCatchUp();
    }
    co_await server;
}

void TimeService::SkipActualTime(double secondsToSkip) {
    SetClock(_nowTicks + SecondsToTicks(secondsToSkip));
    publish(TriggerTimeSkipEvent{});
    SaveDebugTime();
    publish(SaveGameEvent{.ForceSave = true});
}

void TimeService::SkipClockOnly(double secondsToSkip) {
    SetClock(_nowTicks + SecondsToTicks(secondsToSkip));
    SaveDebugTime();
}

void TimeService::SaveDebugTime() {
    _preferences->setFloat(DebugLocalTimeDifKey, float(TicksToSeconds(_nowTicks - _deviceClock->UtcTicks())));
    SavePreferences(*_preferences);
    publish(SaveGameEvent{});
}
