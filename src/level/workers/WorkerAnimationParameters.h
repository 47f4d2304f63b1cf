#pragma once
#include "engine/base/name_hash.h"

// What the animators of workers and of the pet understand.
struct WorkerAnimationParameters {
    static constexpr NameHash DRAGGING = "Dragging", HITTING = "Hitting", MERGE = "Merge", LAND = "Land",
                              SPAWN = "Spawn", CELEBRATION = "Celebration", REWARDCLAIM = "RewardClaim";
    static constexpr NameHash SLEEP = "Sleep";    // falls asleep
    static constexpr NameHash ASLEEP = "Asleep";  // has slept for long
};
