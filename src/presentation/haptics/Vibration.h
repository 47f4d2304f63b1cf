#pragma once
#include <cstdint>
#include <map>
#include <vector>

#include "presentation/haptics/ImpactFeedbackStyle.h"

// One pulse of the vibration motor. The amplitude ranges from 0 to 255; -1 is the device's default.
struct VibrationPulse {
    int64_t DurationMS = 0;
    int Amplitude = -1;
    friend bool operator==(const VibrationPulse&, const VibrationPulse&) = default;
};

// Duration and strength (0 to 1) of a vibration style. A negative strength means the device's default.
struct VibrationPreset {
    int64_t DurationMS = 0;
    float Strength = -1;
    FIELDS(DurationMS, Strength)
    VibrationPulse Pulse() const;
};
using VibrationPresets = std::map<ImpactFeedbackStyle, VibrationPreset>;

// Simulates a vibration motor, because computers have none. Records the most recent pulses, oldest first.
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
