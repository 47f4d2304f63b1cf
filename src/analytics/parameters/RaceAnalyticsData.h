#pragma once
#include <optional>
#include <string>

#include "core/time/DateTime.h"

// Analytics data about the level's two races: the team race and the bone race.

struct CoopRaceAnalyticsData {
    // Returns nothing unless the race is running or its rewards can be claimed.
    static std::optional<CoopRaceAnalyticsData> OfLevel();

    DateTime Start, End;
    std::string Version, Profile, Id;
    float SecondsPassed = 0;
    int RandomStartingMin = 0, PlayerPoints = 0, PlayerPosition = 0;
};

struct BoneRaceAnalyticsData {
    static std::optional<BoneRaceAnalyticsData> OfLevel();  // empty outside levels

    bool IsActive = false;
    int BonesSpawned = 0, BonesCollected = 0, Rewards = 0, Extensions = 0;
    int SecondsActive = 0, SecondsRemaining = 0, DurationSeconds = 0;
};
