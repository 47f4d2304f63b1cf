#pragma once
#include <string>

#include "engine/data/json.h"

struct MagicWumbleActiveParameters {
    std::string abilityID, wumbleID, wumbleStatus;
    Json abilityData = Json::object();
};

// A Wumble has done something in the level.
struct MagicWumbleActiveEvent {
    MagicWumbleActiveParameters ActiveParameters;
};
