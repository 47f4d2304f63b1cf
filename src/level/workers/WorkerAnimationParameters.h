#pragma once
#include "engine/base/name_hash.h"

// The parameters that the animators of workers and of the pet have.
struct WorkerAnimationParameters {
    static constexpr NameHash DRAGGING = "Dragging", HITTING = "Hitting", MERGE = "Merge", LAND = "Land",
                              SPAWN = "Spawn", CELEBRATION = "Celebration", REWARDCLAIM = "RewardClaim";
    static constexpr NameHash SLEEP = "Sleep";    // lets the worker fall asleep
    static constexpr NameHash ASLEEP = "Asleep";  // shows the worker as already asleep
};
