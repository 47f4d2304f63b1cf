#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/time/TimeSpan.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// Settings for derizurodorus (blossoms): where, when and how often they spawn, and how long they bloom.
struct DerizurodoruSettings : AssetObject, IDynamicConfig {
    struct Range {
        int x = 0, y = 0;  // minimum and maximum, both inclusive
        FIELDS(x, y)
        bool Holds(int number) const { return number >= x && number <= y; }
        int Draw() const;
    };
    struct LevelSettingsData {
        Range ValidLevelRange;         // levels that these settings apply to, counted from 1
        Range SpawnAfterDestroying;    // obstacles to break before a blossom spawns; each checkpoint resets the count
        Range SpawnDistance;           // approximate number of obstacles between the strongest worker and the blossom
        float DurationMultiplier = 0;  // blooming time, as a multiple of the time that the worker needs to get there
        float TargetDurationToReach = 0;  // target time for reaching the blossom, in minutes
        int RestartGemCost = 0;
        FIELDS(ValidLevelRange, SpawnAfterDestroying, SpawnDistance, DurationMultiplier, TargetDurationToReach,
               RestartGemCost)
    };

    int Version = 0;  // for analytics
    bool IsEnabled = true;
    int MaxConcurrentBlossoms = 1;
    // Bit masks of ObstacleRewardTypes: which broken obstacles count towards the next blossom, and which obstacles a
    // blossom can grow on.
    int SupportedDestroyObstacleRewardsMask = -1, SupportedTargetObstacleRewardsMask = -1;
    std::vector<LevelSettingsData> LevelSettings;
    int SpawnConsiderationPoints = 10;  // maximum number of candidate positions
    int MinutesRoundedTo = 5;           // blooming time is rounded up to a multiple of this
    int LongestInHours = 8;             // maximum blooming time
    int SystemPriority = 50;            // a blossom can take cells claimed by features with a lower priority
    int ResetClaimLimitInHours = 24, ClaimLimit = 2;

    // Returns the first settings that cover the level, or null.
    const LevelSettingsData* ForLevelIndex(int levelIndex) const;
    // Returns a blooming time, rounded up and clamped between MinutesRoundedTo and LongestInHours.
    TimeSpan TimeOfBloom(double seconds) const;
    static bool IsInMask(int mask, ObstacleRewardTypes type) { return unsigned(mask) >> unsigned(type) % 32 & 1; }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
