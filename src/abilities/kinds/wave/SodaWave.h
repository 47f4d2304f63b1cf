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

// All blows of a wave. The display deals them as the wave rolls; those that are left are dealt when the result is
// resolved.
struct SodaWaveAbilityResult : AbilityResult {
    struct Blow {
        GridVector IdPos;
        double Damage = 0;
        bool IsResolved = false;
    };
    std::vector<Blow> DamageAllocation;  // row by row, from left to right

    // Marks a blow as resolved and returns its obstacle. If the obstacle is gone, returns null and logs that in the
    // name of `who`.
    static ObstacleInstance* Take(Blow& blow, const ObstacleFactory& obstacles, std::string_view who);
    Json GetAbilityData() const override;
};

// Published in each frame in which the wave has hit something.
struct SodaWaveDamageWaveEvent {
    int DamagedObstacles = 0, DestroyedObstacles = 0;
};

namespace BlockedPositionUtility {
const LevelLayout& GetCurrentLevelLayout(ConfigService& config, const CampaignProgress& progress);
std::set<GridVector> GetBlockedPositions(const LevelLayout& layout);  // the cells of its barriers
}  // namespace BlockedPositionUtility
