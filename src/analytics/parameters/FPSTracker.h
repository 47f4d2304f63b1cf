#pragma once
#include <cstdint>

// Measures the frame rate in levels during this session. Rates are whole numbers, capped at the target frame rate.
class FPSTracker {
public:
    void UpdateFrameTiming(float deltaTime, float timeScale);  // ignores frames while the game is paused or idle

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
