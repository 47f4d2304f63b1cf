#pragma once
#include "engine/data/fields.h"

// A set of the physics layers that content/physics_layers.json lists, at most 32. Files name one or several:
// "Touchable" or ["Touchable", "Ground"].
struct LayerMask {
    unsigned bits = 0;

    static constexpr LayerMask all() { return {~0u}; }
    constexpr bool meets(LayerMask other) const { return bits & other.bits; }
    friend constexpr bool operator==(LayerMask, LayerMask) = default;
};
JSON_CONVERTER(LayerMask)
