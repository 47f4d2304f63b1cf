#pragma once
#include <optional>
#include <string>

#include "core/time/DateTime.h"

// What events report of the level's two races.

struct CoopRaceAnalyticsData {
    static std::optional<CoopRaceAnalyticsData> OfLevel();  // empty unless the race runs or its rewards wait

    DateTime Start, End;
    std::string Version, Profile, Id;
    float SecondsPassed = 0;
    int RandomStartingMin = 0, PlayerPoints = 0, PlayerPosition = 0;
};

struct BoneRaceAnalyticsData {
    static std::optional<BoneRaceAnalyticsData> OfLevel();  // empty where there can be no such race

    bool IsActive = false;
    int BonesSpawned = 0, BonesCollected = 0, Rewards = 0, Extensions = 0;
    int SecondsActive = 0, SecondsRemaining = 0, DurationSeconds = 0;
};
