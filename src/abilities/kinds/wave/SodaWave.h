#pragma once
#include <set>

#include "abilities/api/AbilityResult.h"
#include "abilities/api/SodaWaveAbility.h"
#include "core/types/GridVector.h"

class CampaignProgress;
class ConfigService;
class ObstacleFactory;
class ObstacleInstance;
struct LevelLayout;

// All hits of a wave. The animation applies them as the wave rolls over their obstacles. Any that are left are applied
// when the result is resolved.
struct SodaWaveAbilityResult : AbilityResult {
    struct Blow {
        GridVector IdPos;
        double Damage = 0;
        bool IsResolved = false;
    };
    std::vector<Blow> DamageAllocation;  // row by row, from left to right

    // Marks a hit as resolved, and returns its obstacle. If the obstacle no longer exists, logs that and returns null.
    // `who` is the caller's name for the log.
    static ObstacleInstance* Take(Blow& blow, const ObstacleFactory& obstacles, std::string_view who);
    Json GetAbilityData() const override;
};

// Published in each frame in which the wave hits something.
struct SodaWaveDamageWaveEvent {
    int DamagedObstacles = 0, DestroyedObstacles = 0;
};

namespace BlockedPositionUtility {
const LevelLayout& GetCurrentLevelLayout(ConfigService& config, const CampaignProgress& progress);
std::set<GridVector> GetBlockedPositions(const LevelLayout& layout);  // returns the cells of the level's barriers
}  // namespace BlockedPositionUtility
