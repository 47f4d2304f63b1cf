#include "analytics/parameters/FPSTracker.h"

#include <algorithm>

#include "engine/platform/frame_pace.h"

void FPSTracker::UpdateFrameTiming(float deltaTime, float timeScale) {
    constexpr float smoothing = 0.03f;
    if (deltaTime <= 0 || timeScale <= 0 || Rest::isOn()) return;  // an idle game lowers its frame rate on purpose
    ++TotalFramesCount;
    DeltaTimeThisFrame = deltaTime;
    TotalTimeSpentPlaying += deltaTime;
    _averageFrameTime += (deltaTime / timeScale - _averageFrameTime) * smoothing;
    const int current = CurrentFPS();
    HighestFPSSeen = std::max(HighestFPSSeen, current);
    LowestFPSSeen = std::min(LowestFPSSeen, current);
}

int FPSTracker::RateOf(float frameTime) {
    if (frameTime <= 0) return 0;
    return std::min(*targetFrameRate, int(std::min(1 / frameTime, 1e6f)) + 1);
}
