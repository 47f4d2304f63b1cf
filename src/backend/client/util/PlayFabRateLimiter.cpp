#include "backend/client/util/PlayFabRateLimiter.h"

#include <algorithm>

#include "backend/client/PackageLog.h"
#include "engine/platform/events.h"
#include "outside/DeviceClock.h"

struct PlayFabRateLimiter::Period {
    const char* Name;
    double Seconds;
    int AllowedCalls[3];  // indexed by ApiCallType
};

// Stops throttling when the program ends, because the program waits only a few seconds for the final cloud save.
PlayFabRateLimiter::PlayFabRateLimiter() {
    on([this](const ProgramEnding&) { RateLimiterEnabled = false; });
}

Task<> PlayFabRateLimiter::WaitPlayFabReadyAsync(ApiCallType callType) {
    static constexpr Period periods[] = {
        {"15 seconds", 15, {8, 8, 4}}, {"5 minutes", 300, {45, 140, 28}}, {"1 hour", 3600, {850, 1750, 55}}};
    if (!RateLimiterEnabled)
        co_return Log(*this, "{} will not be waited as PlayFabRateLimiter is not enabled.", enumName(callType));
    std::vector<double>& calls = _apiCalls[int(callType)];
    std::erase_if(calls, [this](double time) { return _clock->Seconds() - time > 3600; });
    for (const Period& period : periods) {
        const double wait = RateLimiterEnabled ? NeededWait(callType, period) : 0, due = _clock->Seconds() + wait;
        if (wait > 0) co_await until([&] { return _clock->Seconds() >= due || !RateLimiterEnabled; });
    }
    calls.push_back(_clock->Seconds());
}

double PlayFabRateLimiter::NeededWait(ApiCallType callType, const Period& period) const {
    constexpr int longestWait = 8;
    const std::vector<double>& calls = _apiCalls[int(callType)];
    const double cutoff = _clock->Seconds() - period.Seconds;
    if (calls.end() - std::ranges::upper_bound(calls, cutoff) < period.AllowedCalls[int(callType)]) return 0;

    const auto text = [](double span) {
        return format("{:02}:{:02}:{:010.7f}", int(span) / 3600, int(span) / 60 % 60, span - int(span) / 60 * 60);
    };
    double wait = *std::ranges::lower_bound(calls, cutoff) - cutoff + 1;
    if (wait > longestWait) {
        LogError(*this,
                 "PlayFab call rate exceeded for call type {} in period({}), max allowed wait time ({}s) exceeded, "
                 "needed to wait {}",
                 enumName(callType), period.Name, longestWait, text(wait));
        wait = longestWait;
    }
    LogWarning(*this, "PlayFab call rate exceeded for call type {} in period ({}), waiting: {}", enumName(callType),
               period.Name, text(wait));
    return wait;
}
