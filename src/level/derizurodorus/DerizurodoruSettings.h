#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/time/TimeSpan.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// When and where blossoms grow, for how long, and how many a player gets.
struct DerizurodoruSettings : AssetObject, IDynamicConfig {
    struct Range {
        int x = 0, y = 0;  // the first and the last number of the range, both included
        FIELDS(x, y)
        bool Holds(int number) const { return number >= x && number <= y; }
        int Draw() const;
    };
    struct LevelSettingsData {
        Range ValidLevelRange;            // the levels to which these settings apply, counted from 1
        Range SpawnAfterDestroying;       // how many obstacles must break first; each checkpoint restarts the count
        Range SpawnDistance;              // about how many obstacles lie between the blossom and the strongest digger
        float DurationMultiplier = 0;     // the time of bloom, as a multiple of the digger's time to get there
        float TargetDurationToReach = 0;  // the wished time until the blossom is reached, in minutes
        int RestartGemCost = 0;
        FIELDS(ValidLevelRange, SpawnAfterDestroying, SpawnDistance, DurationMultiplier, TargetDurationToReach,
               RestartGemCost)
    };

    int Version = 0;  // for analytics
    bool IsEnabled = true;
    int MaxConcurrentBlossoms = 1;
    // Each of these has a bit for each of the ObstacleRewardTypes. The first says which obstacles count towards a
    // blossom, the second which obstacles may carry one.
    int SupportedDestroyObstacleRewardsMask = -1, SupportedTargetObstacleRewardsMask = -1;
    std::vector<LevelSettingsData> LevelSettings;
    int SpawnConsiderationPoints = 10;  // at most this many places are compared
    int MinutesRoundedTo = 5;           // the time of bloom is rounded up to a multiple of this
    int LongestInHours = 8;             // the longest time of bloom
    int SystemPriority = 50;            // a blossom may take a cell that an ability with a lower priority claims
    int ResetClaimLimitInHours = 24, ClaimLimit = 2;

    // Returns the first settings that cover the level, or null.
    const LevelSettingsData* ForLevelIndex(int levelIndex) const;
    TimeSpan TimeOfBloom(double seconds) const;  // Rounds up, and keeps within MinutesRoundedTo and LongestInHours.
    static bool IsInMask(int mask, ObstacleRewardTypes type) { return unsigned(mask) >> unsigned(type) % 32 & 1; }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
