#pragma once
#include <vector>

#include "engine/data/fields.h"
#include "presentation/haptics/Vibration.h"

struct ProgressionHapticThreshold {
    float Position = 0;  // in the progress, from 0 to 1
    ImpactFeedbackStyle Pattern = ImpactFeedbackStyle::Light;
    FIELDS(Position, Pattern)
};

// Vibrates once for each threshold that something reaches, ever harder.
class ProgressHaptics {
public:
    using Thresholds = std::vector<ProgressionHapticThreshold>;
    static Thresholds Rising();

    explicit ProgressHaptics(Thresholds thresholds);
    void Reach(float progress);  // of several that are passed at once, only the last is felt

private:
    Thresholds _thresholds;
    size_t _reached = 0;
};
