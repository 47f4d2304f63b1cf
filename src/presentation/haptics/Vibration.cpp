#include "presentation/haptics/Vibration.h"

#include <algorithm>
#include <cmath>

VibrationPulse VibrationPreset::Pulse() const {
    if (Strength < 0) return {DurationMS, -1};
    return {DurationMS, int(std::nearbyint(std::min(Strength, 1.f) * 255.f))};  // rounds half to even
}

void Vibration::Init(const VibrationPresets& presets) {
    for (const auto& [style, preset] : presets) _pulses[style] = preset.Pulse();
}

void Vibration::Vibrate(ImpactFeedbackStyle style) {
    const auto pulse = _pulses.find(style);
    if (_isPaused || pulse == _pulses.end()) return;
    if (_recorded.size() == mostRecorded) _recorded.erase(_recorded.begin());
    _recorded.push_back(pulse->second);
}

void Vibration::SetActive(bool active) { _isPaused = !active; }
