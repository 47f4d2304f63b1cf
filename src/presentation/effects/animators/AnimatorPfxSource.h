#pragma once
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"

// A particle effect that plays at a set time in an animation.
struct AnimatorPfxEntry {
    float NormalisedTime = 0;  // 0 is the start of the state's clip, 1 its end
    AssetReference Prefab;
    // Relative to the animator's object. The object's rotation is ignored unless ParentToAnimator is set.
    Vec3 Offset, Rotation;
    bool ParentToAnimator = false;  // whether the effect moves with the object
    FIELDS(NormalisedTime, Prefab, Offset, Rotation, ParentToAnimator)
};

// The particle effects of an animation. A list of MAX_ENTRIES or more is rejected: it logs an error, and nothing plays.
struct AnimatorPfxSource : AssetObject {
    static constexpr int MAX_ENTRIES = 32;
    std::vector<AnimatorPfxEntry> Entries;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
