#pragma once
#include "core/time/TimeSpan.h"
#include "engine/math/math.h"
#include "level/markers/MovableMarkerSettingsBase.h"

// How hard dare diris hit, and how many a player gets.
struct GlobalDareDiriSettings : MovableMarkerSettingsBase {
    // Without cards, an explosion does the damage that a worker of its level does in so many seconds.
    int DPSMultiplier = 300;

    // Bonus boxes bring no dare diri while one of these limits is reached: the number of dare diris on the grid, the
    // number of levels that one of them is above the best worker, and the number of unused dare diris that came within
    // the cooldown, which is in minutes.
    int MaxBombsAllowedOnField = 4;
    int CeaseSpawnWhenXLevelsHigherThanWorker = 2;
    int SpawnCapForTimeLimit = 4;
    int CooldownForSpawnCapMin = 180;
    int64_t CooldownForSpawnCapMinTicks() const { return TimeSpan::FromMinutes(CooldownForSpawnCapMin).Ticks; }

    // The place of a target's health while a dare diri is held over the target.
    Vec3 DamageHudOffsetForObstacle{0, 3.5f, 0};
    Vec3 DamageHudOffsetForIncomeGenerator{0, 5, 0};
    Vec3 DamageHudOffsetForGate{0, 4, 0};
};
