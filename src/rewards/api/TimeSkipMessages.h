#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "engine/base/callback.h"

// These messages are sent while a popup animates a time skip.
struct TimeSkipStartedEvent {};
struct TimeSkipTickEvent {};

// Opens a popup that presents a time skip. The skip has already happened, and its gold has already been granted.
struct UIShowTimeSkipPopupEvent {
    double GoldEarned = 0, SecondsSkipped = 0;
    Callback<> OnFinished{};
};

// Uses `Quantity` time skips of one kind. The level runs in fast-forward while they take effect.
struct UIShowTimeSkipConsumeSequenceEvent {
    int VariantId = 0, Quantity = 0;
    std::optional<GridVector> TargetPos{};  // the cell of the obstacle that the player targeted, if any
    Callback<> OnFinished{};
};

// Previews a time skip on the obstacles' health bars. Send CLOSE to end the preview.
struct ObstaclePreviewTimeSkipEvent {
    ObstaclePreviewTimeSkipEvent() = default;
    explicit ObstaclePreviewTimeSkipEvent(int64_t skippedTicks) : IsActive(true), SkippedTicks(skippedTicks) {}
    static const ObstaclePreviewTimeSkipEvent CLOSE;

    bool IsActive = false;
    int64_t SkippedTicks = 0;
};
inline const ObstaclePreviewTimeSkipEvent ObstaclePreviewTimeSkipEvent::CLOSE;
