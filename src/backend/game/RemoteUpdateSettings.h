#pragma once
#include "engine/data/fields.h"

// What the game's operators ask of a running build.
struct RemoteUpdateSettings {
    std::string MinClientVersion = "0.0.0";
    double RemoteConfigForceVersion = 0;
    std::string RUSRefreshSeconds = "30";
    FIELDS(MinClientVersion, RemoteConfigForceVersion, RUSRefreshSeconds)
};
