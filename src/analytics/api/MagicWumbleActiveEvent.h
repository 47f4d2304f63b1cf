#pragma once
#include <string>

#include "engine/data/fields.h"

struct MagicWumbleActiveParameters {
    std::string abilityID, wumbleID, wumbleStatus;
    Json abilityData = Json::object();
    FIELDS(abilityID, wumbleID, wumbleStatus, abilityData)
};

// A Wumble has done something in the level.
struct MagicWumbleActiveEvent {
    MagicWumbleActiveParameters ActiveParameters;
};
