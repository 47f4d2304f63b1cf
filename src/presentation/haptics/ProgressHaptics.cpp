#include "presentation/haptics/ProgressHaptics.h"

#include <algorithm>
#include <utility>

#include "presentation/haptics/HapticsService.h"

ProgressHaptics::Thresholds ProgressHaptics::Rising() {
    using enum ImpactFeedbackStyle;
    return {{0, Light}, {0.3333f, Soft}, {0.6666f, Medium}, {1, Heavy}};
}

ProgressHaptics::ProgressHaptics(Thresholds thresholds) : _thresholds(std::move(thresholds)) {
    std::ranges::sort(_thresholds, {}, &ProgressionHapticThreshold::Position);
}

void ProgressHaptics::Reach(float progress) {
    const auto next = std::ranges::upper_bound(_thresholds, progress, {}, &ProgressionHapticThreshold::Position);
    const size_t reached = size_t(next - _thresholds.begin());
    if (reached != std::exchange(_reached, reached) && reached > 0) HapticsService::PlayHaptic(next[-1].Pattern);
}
