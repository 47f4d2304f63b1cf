#pragma once
#include "core/config/IdentifiedAsset.h"
#include "engine/scene/scene.h"

// A label for things that code has to find. A tag also counts as its parent: Fire is an Attack.
struct Tag : IdentifiedAsset {
    static constexpr int MAX_HIERARCHY_DEPTH = 10;
    Asset<Tag> Parent;

    bool Is(const Tag* other) const;
    bool Is(std::string_view name) const;
    std::string ToString() const override;  // "Fire <- Attack <- Any"

    // Removes the parent if the chain of parents leads back to this tag or is too long.
    void CheckParent();
};

// Gives a scene object its tag.
struct TagComponent : Component {
    Asset<Tag> TagReference;
};
