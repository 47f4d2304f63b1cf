#pragma once
#include "core/config/IdentifiedAsset.h"
#include "engine/scene/scene.h"

// A mark for things that others look for. It also means what its parent means: Fire is an Attack.
struct Tag : IdentifiedAsset {
    static constexpr int MAX_HIERARCHY_DEPTH = 10;
    Asset<Tag> Parent;

    bool Is(const Tag* other) const;
    bool Is(std::string_view name) const;
    std::string ToString() const override;  // "Fire <- Attack <- Any"

    // Takes back a parent that leads in a circle or too far.
    void CheckParent();
};

// Gives a scene object its tag.
struct TagComponent : Component {
    Asset<Tag> TagReference;
};
