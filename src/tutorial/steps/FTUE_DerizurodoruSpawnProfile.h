#pragma once
#include "core/application/InjectFromLevel.h"
#include "level/derizurodorus/BlossomPlaceFinder.h"
#include "level/derizurodorus/DerizurodoruSettings.h"

class CampaignProgress;
class DerizurodoruService;

// Says where the blossom that the tutorial shows may grow, level by level.
struct FTUE_DerizurodoruSpawnProfile : AssetObject {
    struct SpawnPlacement {
        GridVector Location;
        float Duration = 0;  // minutes
        FIELDS(Location, Duration)
    };
    struct LevelAllocation {
        DerizurodoruSettings::Range ValidLevelRange;  // counts from 1; the first entry for the level is used
        bool UseExplicitPlacement = false;
        SpawnPlacement ExplicitPlacement;
        bool UseDynamicPlacement = false;  // whether any other cell for blossoms will do
        FIELDS(ValidLevelRange, UseExplicitPlacement, ExplicitPlacement, UseDynamicPlacement)
    };

    std::optional<BlossomSpawnData> TryGetSpawn() const;  // returns a place in the level being played, if any

protected:
    std::vector<LevelAllocation> _levelAllocation;

private:
    InjectFromLevel<DerizurodoruService> _blossoms;
    InjectFromLevel<CampaignProgress> _campaignProgress;
};
