#pragma once
#include "core/time/TimeSpan.h"
#include "engine/math/math.h"
#include "level/markers/MovableMarkerSettingsBase.h"

// How hard dare diris hit, and how many a player gets.
struct GlobalDareDiriSettings : MovableMarkerSettingsBase {
    // Without cards, an explosion does as much damage as a worker of the same level does in this many seconds.
    int DPSMultiplier = 300;

    // While one of these limits is reached, bonus boxes bring no dare diris.
    int MaxBombsAllowedOnField = 4;                 // the number of dare diris on the grid
    int CeaseSpawnWhenXLevelsHigherThanWorker = 2;  // how many levels a dare diri is above the best worker
    int SpawnCapForTimeLimit = 4;                   // the number of unused dare diris that came within the cooldown
    int CooldownForSpawnCapMin = 180;               // the cooldown, in minutes
    int64_t CooldownForSpawnCapMinTicks() const { return TimeSpan::FromMinutes(CooldownForSpawnCapMin).Ticks; }

    // The place of a target's health while a dare diri is held over the target.
    Vec3 DamageHudOffsetForObstacle{0, 3.5f, 0};
    Vec3 DamageHudOffsetForIncomeGenerator{0, 5, 0};
    Vec3 DamageHudOffsetForGate{0, 4, 0};
};
