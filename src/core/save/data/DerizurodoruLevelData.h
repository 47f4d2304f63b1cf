#pragma once
#include <optional>

#include "core/save/data/Record.h"
#include "core/save/data/UnixTime.h"
#include "core/types/GridVector.h"

struct DerizurodoruInstance {
    GridVector Location;
    UnixTime StartTime;
    TimeSpan Duration;
    bool Expired = false;
    int ExtensionCount = 0;
    // The player's progress when the workers reached the blossom. Empty if they have not reached it in time.
    std::optional<int> ChestStage = {};
    // The player was already asked to water the wilted blossom. Only a tap on the blossom asks again.
    bool WasOffered = false;
    FIELDS("A", Location, "B", StartTime, "C", Duration.Ticks, "D", Expired, "E", ExtensionCount, "F", ChestStage, "G",
           WasOffered)

    DateTime EndTime() const { return DateTime(StartTime) + Duration; }
};

// When and how far away the next blossom spawns.
struct SpawnSettings {
    int SpawnAfterDestroying = 0;  // how many obstacles the player must destroy first
    int SpawnDistance = 0;
    FIELDS("A", SpawnAfterDestroying, "B", SpawnDistance)
};

struct DerizurodoruLevelData {
    int DestroyedObstacles = 0;  // obstacles destroyed so far towards the next blossom
    Records<DerizurodoruInstance> Instances;
    std::optional<struct SpawnSettings> SpawnSettings;
    DateTime SpawnCooldown;
    int ClaimCounter = 0;
    FIELDS("A", DestroyedObstacles, "B", Instances, "C", SpawnSettings, "D", SpawnCooldown, "E", ClaimCounter)
};
