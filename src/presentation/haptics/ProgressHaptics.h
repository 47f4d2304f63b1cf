#pragma once
#include <vector>

#include "engine/data/fields.h"
#include "presentation/haptics/Vibration.h"

struct ProgressionHapticThreshold {
    float Position = 0;  // the progress at which to vibrate, from 0 to 1
    ImpactFeedbackStyle Pattern = ImpactFeedbackStyle::Light;
    FIELDS(Position, Pattern)
};

// Vibrates when a progress value crosses a threshold.
class ProgressHaptics {
public:
    using Thresholds = std::vector<ProgressionHapticThreshold>;
    static Thresholds Rising();

    explicit ProgressHaptics(Thresholds thresholds);
    void Reach(float progress);  // if this crosses several thresholds at once, only the highest one reached is felt

private:
    Thresholds _thresholds;
    size_t _reached = 0;
};
