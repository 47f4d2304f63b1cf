#pragma once
#include "debug/autoplayer/AutoPlayerProfile.h"

// What ./play --simulate plays, and how.
struct LevelSimulatorSettings : AssetObject {
    bool PlayFullGame = false;  // go on after the first level
    int LastLevel = 0;          // then until this one, from 1; 0: until the campaign ends
    Asset<TollmarkAutoPlayerProfile> Profile;
    // With --visits: when the player drops in on each day, and for how long.
    std::vector<float> HoursOfVisits;
    float MinutesOfVisit = 10;
    void Loaded(const Json& json, FieldReader& reader) override;
};
