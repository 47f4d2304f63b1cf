#pragma once
#include "engine/data/content.h"

ENUM(EnglishOnlyMode, EnglishOnly, EnglishOnlyDuringLiveRelease, AllLanguages)

// What the game speaks, and where its texts are.
struct LocManagerSettings : AssetObject {
    EnglishOnlyMode EnglishOnly = EnglishOnlyMode::AllLanguages;
    // Addresses; one that ends in "/" stands for all tables of that folder. Of equal keys the first one counts.
    std::vector<std::string> LocTables;
};
