#pragma once
#include "core/types/GridVector.h"

ENUM(DerizurodoruStages, Spawn, Reveal, Claim, Expire)

// A step in the life of a blossom.
struct DerizurodoruAnalyticEvent {
    using FeatureStage = DerizurodoruStages;
    GridVector Position;
    FeatureStage Stage{};
};
