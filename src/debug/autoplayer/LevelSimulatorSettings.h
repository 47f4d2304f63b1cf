#pragma once
#include "debug/autoplayer/AutoPlayerProfile.h"

// Says what ./play --simulate plays, and how.
struct LevelSimulatorSettings : AssetObject {
    bool PlayFullGame = false;  // whether the simulation goes on after the first level
    int LastLevel = 0;          // the number of the last level of a full game, from 1; 0: the campaign's last level
    Asset<TollmarkAutoPlayerProfile> Profile;
    // With --visits, the player comes at these hours of each day, and stays for MinutesOfVisit.
    std::vector<float> HoursOfVisits;
    float MinutesOfVisit = 10;
    void Loaded(const Json& json, FieldReader& reader) override;
};
