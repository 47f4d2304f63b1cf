#pragma once
#include <set>

#include "abilities/api/AbilityResult.h"
#include "abilities/api/SodaWaveAbility.h"
#include "core/types/GridVector.h"

class ConfigService;
class ObstacleFactory;
class ObstacleInstance;
class PlayerLevels;
struct LevelLayout;

// All that a wave will do. Its display deals the damage as the wave rolls; what it leaves is dealt at the resolve.
struct SodaWaveAbilityResult : AbilityResult {
    struct Blow {
        GridVector IdPos;
        double Damage = 0;
        bool IsResolved = false;
    };
    std::vector<Blow> DamageAllocation;  // row by row, from left to right

    // Marks a blow as resolved and gives its obstacle; null, and a warning in the name of `who`, when that is gone.
    static ObstacleInstance* Take(Blow& blow, const ObstacleFactory& obstacles, std::string_view who);
    Json GetAbilityData() const override;
};

// A frame in which the wave has hit something.
struct SodaWaveDamageWaveEvent {
    int DamagedObstacles = 0, DestroyedObstacles = 0;
};

namespace BlockedPositionUtility {
const LevelLayout& GetCurrentLevelLayout(ConfigService& config, const PlayerLevels& levels);
std::set<GridVector> GetBlockedPositions(const LevelLayout& layout);  // the cells of its barriers
}  // namespace BlockedPositionUtility
