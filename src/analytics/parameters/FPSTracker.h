#pragma once
#include <cstdint>

// Measures how smoothly the levels of this run are shown. Frame rates are whole numbers, and never above the target
// rate.
class FPSTracker {
public:
    void UpdateFrameTiming(float deltaTime, float timeScale);  // a frame in which no time passes does not count

    int CurrentFPS() const { return RateOf(DeltaTimeThisFrame); }
    int AverageFPS() const { return RateOf(_averageFrameTime); }
    int LowestFPSSeen = 60, HighestFPSSeen = 0;
    float DeltaTimeThisFrame = 0;
    double TotalTimeSpentPlaying = 0;
    uint64_t TotalFramesCount = 0;

private:
    static int RateOf(float frameTime);  // 0 before the first frame

    float _averageFrameTime = 0;  // in real seconds
};
