#pragma once
#include "core/time/TimeSpan.h"
#include "engine/math/math.h"
#include "level/markers/MovableMarkerSettingsBase.h"

// Settings for the damage and spawn limits of dare diris (bombs).
struct GlobalDareDiriSettings : MovableMarkerSettingsBase {
    // Without cards, an explosion does as much damage as a worker of the same level does in this many seconds.
    int DPSMultiplier = 300;

    // While any of these limits is reached, bonus boxes contain no bombs.
    int MaxBombsAllowedOnField = 4;                 // bombs on the grid
    int CeaseSpawnWhenXLevelsHigherThanWorker = 2;  // level gap between a bomb and the highest-level worker
    int SpawnCapForTimeLimit = 4;                   // unused bombs that were spawned within the cooldown
    int CooldownForSpawnCapMin = 180;               // length of the cooldown, in minutes
    int64_t CooldownForSpawnCapMinTicks() const { return TimeSpan::FromMinutes(CooldownForSpawnCapMin).Ticks; }

    // Offset from a target to its health bar, while a bomb is held over the target.
    Vec3 DamageHudOffsetForObstacle{0, 3.5f, 0};
    Vec3 DamageHudOffsetForIncomeGenerator{0, 5, 0};
    Vec3 DamageHudOffsetForGate{0, 4, 0};
};
