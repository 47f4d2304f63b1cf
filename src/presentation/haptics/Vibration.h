#pragma once
#include <cstdint>
#include <map>
#include <vector>

#include "presentation/haptics/ImpactFeedbackStyle.h"

// One push of the motor. The amplitude goes from 0 to 255; -1 is the device's own.
struct VibrationPulse {
    int64_t DurationMS = 0;
    int Amplitude = -1;
    friend bool operator==(const VibrationPulse&, const VibrationPulse&) = default;
};

// Says how long and how strongly a style vibrates. If the strength is below 0, the device chooses it.
struct VibrationPreset {
    int64_t DurationMS = 0;
    float Strength = -1;
    FIELDS(DurationMS, Strength)
    VibrationPulse Pulse() const;
};
using VibrationPresets = std::map<ImpactFeedbackStyle, VibrationPreset>;

// Stands for the device's vibrator. Computers have none: the pulses that it would have got are remembered instead, the
// latest last.
class Vibration {
public:
    void Init(const VibrationPresets& presets);
    void Vibrate(ImpactFeedbackStyle style);
    void SetActive(bool active);
    bool IsPaused() const { return _isPaused; }

    const std::vector<VibrationPulse>& Recorded() const { return _recorded; }

private:
    static constexpr size_t mostRecorded = 100;
    std::map<ImpactFeedbackStyle, VibrationPulse> _pulses;
    std::vector<VibrationPulse> _recorded;
    bool _isPaused = false;
};
