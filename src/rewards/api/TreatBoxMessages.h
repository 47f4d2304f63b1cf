#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"
#include "core/types/StatTypes.h"
#include "engine/math/math.h"

// Grants a treat box that the player has opened or, with `Preview`, only shows what the box would do.
struct UIShowTreatBoxRewardPopupEvent {
    ObstacleRewardTypes TreatBoxStatTypes{};  // says which box is meant
    bool Preview = false;
    Vec3 Position;                    // where the box lay in the world
    std::optional<GridVector> IdPos;  // the cell of the obstacle in which the box is stuck
};
struct UITreatBoxOpenedEvent {};
struct UITreatBoxAppliedEvent {};
struct UIHideTreatBoxRewardPopupEvent {};
