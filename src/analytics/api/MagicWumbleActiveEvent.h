#pragma once
#include <string>

#include "engine/data/fields.h"

struct MagicWumbleActiveParameters {
    std::string abilityID, wumbleID, wumbleStatus;
    Json abilityData = Json::object();
    FIELDS(abilityID, wumbleID, wumbleStatus, abilityData)
};

// The player has used a Wumble to destroy a magic obstacle.
struct MagicWumbleActiveEvent {
    MagicWumbleActiveParameters ActiveParameters;
};
