#pragma once
#include "core/application/FromLevel.h"
#include "level/derizurodorus/BlossomPlaces.h"
#include "level/derizurodorus/DerizurodoruSettings.h"

class DerizurodoruService;
class PlayerLevels;

// Where the blossom that the tutorial shows may grow, level by level.
struct FTUE_DerizurodoruSpawnProfile : AssetObject {
    struct SpawnPlacement {
        GridVector Location;
        float Duration = 0;  // minutes
        FIELDS(Location, Duration)
    };
    struct LevelAllocation {
        DerizurodoruSettings::Range ValidLevelRange;  // from 1; the first entry that holds counts
        bool UseExplicitPlacement = false;
        SpawnPlacement ExplicitPlacement;
        bool UseDynamicPlacement = false;  // else, or where that cell will not do: wherever any blossom could
        FIELDS(ValidLevelRange, UseExplicitPlacement, ExplicitPlacement, UseDynamicPlacement)
    };

    std::optional<BlossomSpawnData> TryGetSpawn() const;  // in the level being played

protected:
    std::vector<LevelAllocation> _levelAllocation;

private:
    FromLevel<DerizurodoruService> _blossoms;
    FromLevel<PlayerLevels> _playerLevels;
};
