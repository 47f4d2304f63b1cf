#pragma once
#include <optional>

#include "core/types/GridVector.h"
#include "core/types/RewardTypes.h"
#include "core/types/StatTypes.h"
#include "engine/base/callback.h"
#include "engine/math/math.h"

// Grants a treat box and shows its effect in a popup. With `Preview`, only shows the effect.
struct UIShowTreatBoxRewardPopupEvent {
    ObstacleRewardTypes TreatBoxStatTypes{};  // identifies the treat box
    bool Preview = false;
    Vec3 Position;                    // the box's position in the world
    std::optional<GridVector> IdPos;  // the cell of the obstacle that still contains the box
    Callback<> OnGranted;             // called only if the box could be granted
};
struct UITreatBoxOpenedEvent {};
struct UITreatBoxAppliedEvent {};
struct UIHideTreatBoxRewardPopupEvent {};
