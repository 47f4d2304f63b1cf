#pragma once
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"

// Something that a character wears or holds.
struct AccessoryElement {
    AssetReference AccessoryPrefab;
    std::string BoneToAttach;  // a child object of the character, or a joint of its model
    Vec3 LocalOffset, LocalRotation, LocalScale{1, 1, 1};
    FIELDS(AccessoryPrefab, BoneToAttach, LocalOffset, LocalRotation, LocalScale)
};
