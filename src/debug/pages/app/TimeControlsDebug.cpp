#include <algorithm>

#include "app/api/GameModeMessages.h"
#include "core/text/DateText.h"
#include "core/text/DurationText.h"
#include "core/time/TimeMessages.h"
#include "core/time/TimeService.h"
#include "debug/DebugService.h"
#include "debug/console/BaseDebugOptions.h"
#include "engine/base/game.h"
#include "engine/base/log.h"

// Debug page for the game clock and the time scale.
class TimeControlsDebug : public BaseDebugOptions {
public:
    TimeControlsDebug();

private:
    static constexpr int64_t FastestClock = 65'536;
    static constexpr double Hour = 3600;

    void TriggerOfflineEarningsPopup();
    void SpeedUp();
    void Skip(double seconds) {
        if (CanSkip(seconds)) _timeService->SkipActualTime(seconds);
    }
    bool CanSkip(double seconds) const;
    double TypedSeconds() const { return double(ConvertTimeToSeconds(_amountOfTimeToSkip)); }
    static void ScaleSpeed(double factor);

    std::string _amountOfTimeToSkip;
    Inject<TimeService> _timeService;
    Inject<DebugService> _debugService;
};
DEBUG_PAGE(TimeControlsDebug, Level)

TimeControlsDebug::TimeControlsDebug() {
    category("Time Options");
    value("CurrentSpeed", [this] { return format("x{}", _timeService->TimeDebugMultiplier); });
    button("TriggerOfflineEarningsPopup", &TimeControlsDebug::TriggerOfflineEarningsPopup);
    button("SpeedUp", &TimeControlsDebug::SpeedUp);
    button("SpeedDown", [this] { _timeService->TimeDebugMultiplier /= 2; });
    button("SetNormalSpeed", [this] { _timeService->TimeDebugMultiplier = 1; });
    button("Skip1Hour", [this] { Skip(Hour); });
    field("AmountOfTimeToSkip", _amountOfTimeToSkip);
    button("SkipActualTime", [this] {
        _debugService->SetUseLocalTime(true);
        Skip(TypedSeconds());
    });
    button("NormalTimeSkip", [this] {
        if (CanSkip(-TypedSeconds())) publish(TriggerTimeSkipEvent{TypedSeconds(), TimeSkipMethodTypes::TimeSkipItem});
    });
    value("CurrentTime", [this] { return ToExactTimeString(_timeService->Now()); });
    field(
        "ToggleUseLocalTime", [this] { return _debugService->UseLocalTime(); },
        [this](bool use) { _debugService->SetUseLocalTime(use); });
    field("ForceShowUnformattedTime", *ForceShowUnformattedTime);

    category("Speed Scale Options");
    value("CurrentScaleSpeed", [] { return Game::current().timeScale; });
    button("SpeedScaleUp", [] { ScaleSpeed(2); });
    button("SpeedScaleDown", [] { ScaleSpeed(0.5); });
    button("Pause", [] { Game::current().timeScale = 0; });
}

// Advances the clock by an hour and reloads the level, which then treats the hour as offline time. For this, the
// current level must neither catch up on the hour nor save it as played.
void TimeControlsDebug::TriggerOfflineEarningsPopup() {
    _debugService->SetUseLocalTime(true);
    _timeService->StopTickOnUpdate();
    _timeService->SkipClockOnly(Hour);
    publish(LoadMiningGameEvent());
}

void TimeControlsDebug::SpeedUp() {
    int64_t& multiplier = _timeService->TimeDebugMultiplier;
    if (multiplier > 0) _debugService->SetUseLocalTime(true);
    multiplier = std::clamp<int64_t>(multiplier * 2, 1, FastestClock);
}

bool TimeControlsDebug::CanSkip(double seconds) const {
    if (StaysInCalendar(_timeService->Now(), seconds)) return true;
    logWarning("[TimeControlsDebug] The calendar does not reach so far");
    return false;
}

void TimeControlsDebug::ScaleSpeed(double factor) {
    double& scale = Game::current().timeScale;
    scale = std::clamp((scale == 0 ? 1 : scale) * factor, 0.25, 64.0);
}
