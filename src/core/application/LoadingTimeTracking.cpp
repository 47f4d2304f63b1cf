#include "core/application/LoadingTimeTracking.h"

#include <chrono>

#include "core/application/ZendeskContextRecorder.h"
#include "engine/base/log.h"

using Clock = std::chrono::steady_clock;
static const Clock::time_point programStart = Clock::now();

void LoadingTimeTracking::AddLoadingTime(std::string_view label) {
    if (!AllowLoadingTracking) return;
    const double now = std::chrono::duration<double>(Clock::now() - programStart).count();
    std::string line = format("{} - {:.3f}", label, now - LastTimeStamp);
    LastTimeStamp = now;
    ZendeskContextRecorder::AddContext(line);
    AllLoadingTimes->push_back(std::move(line));
}

void LoadingTimeTracking::PrintLoadingTimes() {
    std::string text = "Loading Times: \n";
    for (const std::string& line : *AllLoadingTimes) text += line + "\n";
    AllLoadingTimes->clear();
    logInfo("{}", text);
}
