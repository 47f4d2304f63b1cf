#pragma once
#include "engine/data/content.h"

ENUM(EnglishOnlyMode, EnglishOnly, EnglishOnlyDuringLiveRelease, AllLanguages)

// What the game speaks, and where its texts are.
struct LocManagerSettings : AssetObject {
    EnglishOnlyMode EnglishOnly = EnglishOnlyMode::AllLanguages;
    std::vector<std::string> LocTables;  // addresses; of equal keys the first one counts
};
