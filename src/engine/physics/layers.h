#pragma once
#include "engine/data/fields.h"

// A bit mask of physics layers. content/physics_layers.json lists all layers, at most 32. In files, a mask is one name
// or a list of names: "Touchable" or ["Touchable", "Ground"].
struct LayerMask {
    unsigned bits = 0;

    static constexpr LayerMask all() { return {~0u}; }
    constexpr bool meets(LayerMask other) const { return bits & other.bits; }
    friend constexpr bool operator==(LayerMask, LayerMask) = default;
};
JSON_CONVERTER(LayerMask)
