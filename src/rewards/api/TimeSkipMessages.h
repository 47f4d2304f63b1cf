#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "engine/base/callback.h"

// These messages are sent while skipped time is counted on the screen.
struct TimeSkipStartedEvent {};
struct TimeSkipTickEvent {};

// Presents a time skip that has happened already. The player owns the gold, and the popup lets it fly to the bar.
struct UIShowTimeSkipPopupEvent {
    double GoldEarned = 0, SecondsSkipped = 0;
    Callback<> OnFinished{};
};

// Uses `Quantity` time skips of one kind while the player watches.
struct UIShowTimeSkipConsumeSequenceEvent {
    int VariantId = 0, Quantity = 0;
    std::optional<GridVector> TargetPos{};  // the obstacle for which the player chose the skips
    Callback<> OnFinished{};
};

// Lets the health bars show what a skip would leave.
struct ObstaclePreviewTimeSkipEvent {
    ObstaclePreviewTimeSkipEvent() = default;
    explicit ObstaclePreviewTimeSkipEvent(int64_t skippedTicks) : IsActive(true), SkippedTicks(skippedTicks) {}
    static const ObstaclePreviewTimeSkipEvent CLOSE;

    bool IsActive = false;
    int64_t SkippedTicks = 0;
};
inline const ObstaclePreviewTimeSkipEvent ObstaclePreviewTimeSkipEvent::CLOSE;
