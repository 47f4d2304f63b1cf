#pragma once
#include "engine/base/name_hash.h"

// What the animators of workers and of the pet understand.
struct WorkerAnimationParameters {
    static constexpr NameHash DRAGGING = "Dragging", HITTING = "Hitting", MERGE = "Merge", LAND = "Land",
                              SPAWN = "Spawn", SLEEP = "Sleep", ASLEEP = "Asleep",  // at once
        CELEBRATION = "Celebration", REWARDCLAIM = "RewardClaim";
};
