#pragma once
#include "core/types/GridVector.h"

// A step in the life of a blossom.
struct DerizurodoruAnalyticEvent {
    enum class FeatureStage { Spawn, Reveal, Claim, Expire };
    GridVector Position;
    FeatureStage Stage{};
};
