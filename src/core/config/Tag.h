#pragma once
#include "core/config/IdentifiedAsset.h"
#include "engine/scene/scene.h"

// A label by which code finds scene objects. Tags are hierarchical: a tag also counts as its parent, so Fire is an
// Attack.
struct Tag : IdentifiedAsset {
    static constexpr int MAX_HIERARCHY_DEPTH = 10;
    Asset<Tag> Parent;

    bool Is(const Tag* other) const;
    bool Is(std::string_view name) const;
    std::string ToString() const override;  // "Fire <- Attack <- Any"

    // Clears the parent if the chain of parents loops back to this tag or is too long.
    void CheckParent();
};

// Gives a scene object its tag.
struct TagComponent : Component {
    Asset<Tag> TagReference;
};
