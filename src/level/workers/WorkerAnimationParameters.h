#pragma once
#include "engine/base/name_hash.h"

// Animator parameters that workers and the pet have in common.
struct WorkerAnimationParameters {
    static constexpr NameHash DRAGGING = "Dragging", HITTING = "Hitting", MERGE = "Merge", LAND = "Land",
                              SPAWN = "Spawn", CELEBRATION = "Celebration", REWARDCLAIM = "RewardClaim";
    static constexpr NameHash SLEEP = "Sleep";    // fades to the sleep animation
    static constexpr NameHash ASLEEP = "Asleep";  // cuts to the sleep animation without a fade
};
