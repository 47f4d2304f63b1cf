#pragma once
#include "core/application/InjectFromLevel.h"
#include "level/derizurodorus/BlossomPlaceFinder.h"
#include "level/derizurodorus/DerizurodoruSettings.h"

class CampaignProgress;
class DerizurodoruService;

// Defines where the tutorial may spawn its blossom (derizurodoru) in each level.
struct FTUE_DerizurodoruSpawnProfile : AssetObject {
    struct SpawnPlacement {
        GridVector Location;
        float Duration = 0;  // minutes
        FIELDS(Location, Duration)
    };
    struct LevelAllocation {
        DerizurodoruSettings::Range ValidLevelRange;  // level numbers, from 1; the first entry that matches is used
        bool UseExplicitPlacement = false;
        SpawnPlacement ExplicitPlacement;
        bool UseDynamicPlacement = false;  // whether to fall back to any other suitable cell
        FIELDS(ValidLevelRange, UseExplicitPlacement, ExplicitPlacement, UseDynamicPlacement)
    };

    std::optional<BlossomSpawnData> TryGetSpawn() const;  // returns a suitable cell in the current level, if any

protected:
    std::vector<LevelAllocation> _levelAllocation;

private:
    InjectFromLevel<DerizurodoruService> _blossoms;
    InjectFromLevel<CampaignProgress> _campaignProgress;
};
