#pragma once
#include "debug/autoplayer/AutoPlayerProfile.h"

// What ./play --simulate plays, and how.
struct LevelSimulatorSettings : AssetObject {
    bool PlayFullGame = false;  // go on after the first level
    int LastLevel = 0;          // then until this one, from 1; 0: until the campaign ends
    Asset<TollmarkAutoPlayerProfile> Profile;
};
