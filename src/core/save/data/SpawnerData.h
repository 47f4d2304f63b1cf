#pragma once
#include <map>
#include <optional>

#include "engine/data/fields.h"

struct FreeTimedSpawnerData {
    int64_t LastTimeSpawnedTicks = 0;
    FIELDS("A", LastTimeSpawnedTicks)
};

// Stores what the box launcher has spawned, and when its limits reset, in ticks of the game clock.
struct SpawnerData {
    struct FreeTimedSpawnerData FreeTimedSpawnerData;
    std::map<std::string, int> LimitedSpawnedQuantity;
    int TotalGemBoxBoughtPerCheckpoint = 0;
    // When the player leaves the bonus box cohort. Empty if the player is not in it.
    std::optional<int64_t> SegmentResetTime;
    std::optional<int64_t> SpawnLimitResetTimeTicks = 0;
    FIELDS("A", FreeTimedSpawnerData, "B", LimitedSpawnedQuantity, "C", TotalGemBoxBoughtPerCheckpoint, "D",
           SegmentResetTime, "ST", SpawnLimitResetTimeTicks)

    void Reset() {
        LimitedSpawnedQuantity.clear();
        TotalGemBoxBoughtPerCheckpoint = 0;
        SpawnLimitResetTimeTicks.reset();
    }
    void ResetSegment() { SegmentResetTime.reset(); }
};
