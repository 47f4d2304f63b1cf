#pragma once
#include "core/types/GridVector.h"

ENUM(DerizurodoruStages, Spawn, Reveal, Claim, Expire)

// Published when a blossom (derizurodoru) appears, when an obstacle beside it is destroyed, and when it is removed
// after expiring. Claims are reported with a ClaimAnalyticEvent instead.
struct DerizurodoruAnalyticEvent {
    using FeatureStage = DerizurodoruStages;
    GridVector Position;
    FeatureStage Stage{};
};
