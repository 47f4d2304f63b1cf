#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"
#include "core/types/StatTypes.h"
#include "engine/math/math.h"

// Grants a treat box that the player has opened, or only shows what one would do.
struct UIShowTreatBoxRewardPopupEvent {
    ObstacleRewardTypes TreatBoxStatTypes{};  // which box
    bool Preview = false;
    Vec3 Position;                    // in the world, where it lay
    std::optional<GridVector> IdPos;  // of the obstacle in which it is stuck
};
struct UITreatBoxOpenedEvent {};
struct UITreatBoxAppliedEvent {};
struct UIHideTreatBoxRewardPopupEvent {};
