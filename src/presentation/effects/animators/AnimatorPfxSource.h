#pragma once
#include "engine/math/math.h"
#include "presentation/assets/AssetReference.h"

// A particle effect that is played at a moment of an animation.
struct AnimatorPfxEntry {
    float NormalisedTime = 0;  // 0 is the start of the state's clip, 1 its end
    AssetReference Prefab;
    Vec3 Offset, Rotation;          // counted from the animator's object
    bool ParentToAnimator = false;  // whether the effect moves with the object
    FIELDS(NormalisedTime, Prefab, Offset, Rotation, ParentToAnimator)
};

// Particle effects that belong to an animation. If a list has MAX_ENTRIES or more, an error is logged and none of its
// effects is played.
struct AnimatorPfxSource : AssetObject {
    static constexpr int MAX_ENTRIES = 32;
    std::vector<AnimatorPfxEntry> Entries;

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
