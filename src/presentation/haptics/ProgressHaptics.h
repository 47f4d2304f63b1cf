#pragma once
#include <vector>

#include "engine/data/fields.h"
#include "presentation/haptics/Vibration.h"

struct ProgressionHapticThreshold {
    float Position = 0;  // the threshold's place in the progress, from 0 to 1
    ImpactFeedbackStyle Pattern = ImpactFeedbackStyle::Light;
    FIELDS(Position, Pattern)
};

// Vibrates each time that a progress passes one of several thresholds.
class ProgressHaptics {
public:
    using Thresholds = std::vector<ProgressionHapticThreshold>;
    static Thresholds Rising();

    explicit ProgressHaptics(Thresholds thresholds);
    void Reach(float progress);  // if several thresholds are passed at once, only the last is felt

private:
    Thresholds _thresholds;
    size_t _reached = 0;
};
