#pragma once
#include <optional>
#include <string>

#include "core/time/DateTime.h"

// What events say of the level's two races.

struct CoopRaceFigures {
    static std::optional<CoopRaceFigures> OfLevel();  // while one runs, or its rewards wait

    DateTime Start, End;
    std::string Version, Profile, Id;
    float SecondsPassed = 0;
    int RandomStartingMin = 0, PlayerPoints = 0, PlayerPosition = 0;
};

struct BoneRaceFigures {
    static std::optional<BoneRaceFigures> OfLevel();  // in every level that can have one

    bool IsActive = false;
    int BonesSpawned = 0, BonesCollected = 0, Rewards = 0, Extensions = 0;
    int SecondsActive = 0, SecondsRemaining = 0, DurationSeconds = 0;
};
