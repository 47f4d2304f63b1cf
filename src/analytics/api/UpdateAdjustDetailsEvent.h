#pragma once
#include <optional>

#include "outside/Attribution.h"

// Holds what the attribution service knows of this device. Published with each new attribution, and at the end of the
// launch.
struct UpdateAdjustDetailsEvent {
    std::string AdjustID;
    std::optional<AdjustAttribution> Attribution;
};

// From now on the attribution service knows the player by the backend's id.
struct PlayerIdSentToAdjustEvent {};
