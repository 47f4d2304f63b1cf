#pragma once
#include <optional>

#include "outside/Attribution.h"

// What the attribution service says of this device: with each new attribution, and at the end of the launch.
struct UpdateAdjustDetailsEvent {
    std::string AdjustID;
    std::optional<AdjustAttribution> Attribution;
};

// From now on the attribution service knows the player by the backend's id.
struct AdjustPlayerIdAssignedEvent {};
