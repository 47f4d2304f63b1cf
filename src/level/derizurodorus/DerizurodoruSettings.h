#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/time/TimeSpan.h"
#include "core/types/LevelObjectTypes.h"
#include "core/types/RewardTypes.h"
#include "engine/data/content.h"

// When and where blossoms grow, for how long, and how many a player gets.
struct DerizurodoruSettings : AssetObject, IDynamicConfig {
    struct Range {
        int x = 0, y = 0;  // from and to, both included
        FIELDS(x, y)
        bool Holds(int number) const { return number >= x && number <= y; }
        int Draw() const;
    };
    struct LevelSettingsData {
        Range ValidLevelRange;            // from 1
        Range SpawnAfterDestroying;       // so many obstacles; each gate begins the count anew
        Range SpawnDistance;              // obstacles between it and the strongest digger
        float DurationMultiplier = 0;     // of the time that this digger needs to get there
        float TargetDurationToReach = 0;  // minutes; the place that comes nearest to it is taken
        int RestartGemCost = 0;
        FIELDS(ValidLevelRange, SpawnAfterDestroying, SpawnDistance, DurationMultiplier, TargetDurationToReach,
               RestartGemCost)
    };

    int Version = 0;  // for analytics
    bool IsEnabled = true;
    int MaxConcurrentBlossoms = 1;
    // A bit for each of the ObstacleRewardTypes: those that count towards a blossom, and those that may carry one.
    int SupportedDestroyObstacleRewardsMask = -1, SupportedTargetObstacleRewardsMask = -1;
    std::vector<LevelSettingsData> LevelSettings;
    int SpawnConsiderationPoints = 10;  // places that are compared
    int MinutesRoundedTo = 5;           // upwards: how long one blooms
    int LongestInHours = 8;             // however weak the strongest digger was when it grew
    int SystemPriority = 50;            // among those who want a cell
    int ResetClaimLimitInHours = 24, ClaimLimit = 2;

    const LevelSettingsData* ForLevelIndex(int levelIndex) const;  // the first that covers it, or null
    TimeSpan TimeOfBloom(double seconds) const;                    // at least so long, as far as both limits allow
    static bool IsInMask(int mask, ObstacleRewardTypes type) { return unsigned(mask) >> unsigned(type) % 32 & 1; }

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
