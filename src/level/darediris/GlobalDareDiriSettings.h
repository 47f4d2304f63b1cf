#pragma once
#include "core/time/TimeSpan.h"
#include "engine/math/math.h"
#include "level/markers/MovableMarkerSettingsBase.h"

// How hard dare diris hit, and how many a player gets.
struct GlobalDareDiriSettings : MovableMarkerSettingsBase {
    int DPSMultiplier = 300;  // an explosion does what a worker of its level does in so many seconds

    // No new one comes while there are so many, one is so far ahead of the best worker, or so many came lately.
    int MaxBombsAllowedOnField = 4;
    int CeaseSpawnWhenXLevelsHigherThanWorker = 2;
    int SpawnCapForTimeLimit = 4;
    int CooldownForSpawnCapMin = 180;
    int64_t CooldownForSpawnCapMinTicks() const { return TimeSpan::FromMinutes(CooldownForSpawnCapMin).Ticks; }

    // Where the health of a target floats while one is held over it.
    Vec3 DamageHudOffsetForObstacle{0, 3.5f, 0};
    Vec3 DamageHudOffsetForIncomeGenerator{0, 5, 0};
    Vec3 DamageHudOffsetForGate{0, 4, 0};
};
