#pragma once
#include "debug/autoplayer/AutoPlayerProfile.h"

// Settings for ./play --simulate.
struct LevelSimulatorSettings : AssetObject {
    bool PlayFullGame = false;  // whether to continue after the first level
    int LastLevel = 0;  // the level after which a full game ends, counting from 1; 0 for the campaign's last level
    Asset<TollmarkAutoPlayerProfile> Profile;
    // With --visits, the simulated player starts a session at each of these hours of the day, and plays for
    // MinutesOfVisit.
    std::vector<float> HoursOfVisits;
    float MinutesOfVisit = 10;
    void Loaded(const Json& json, FieldReader& reader) override;
};
