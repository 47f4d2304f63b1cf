#pragma once
#include "debug/autoplayer/AutoPlayerProfile.h"

// What ./play --simulate plays, and how.
struct LevelSimulatorSettings : AssetObject {
    bool PlayFullGame = false;  // go on after the first level
    Asset<TollmarkAutoPlayerProfile> Profile;
};
