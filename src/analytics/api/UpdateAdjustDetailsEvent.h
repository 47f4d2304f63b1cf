#pragma once
#include <optional>

#include "outside/Attribution.h"

// The attribution service's data about this device. Published whenever the attribution changes, and after the launch
// steps have run.
struct UpdateAdjustDetailsEvent {
    std::string AdjustID;
    std::optional<AdjustAttribution> Attribution;
};

// The attribution service has received the player's backend ID.
struct PlayerIdSentToAdjustEvent {};
