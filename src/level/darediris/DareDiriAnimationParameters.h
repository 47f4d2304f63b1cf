#pragma once
#include "engine/base/name_hash.h"

// What a dare diri's animator knows: B_ are bools, T_ triggers.
struct DareDiriAnimationParameters {
    static constexpr NameHash B_DRAGGING{"Dragging"};
    static constexpr NameHash B_MERGE{"Merging"};  // its equal is held over it
    static constexpr NameHash B_HOVERING_OVER_TARGET{"HoveringOverTarget"};
    static constexpr NameHash T_MERGED{"Merged"};
    static constexpr NameHash T_SPAWN{"Spawn"};
    static constexpr NameHash T_LAND{"Land"};
    static constexpr NameHash T_SET_TO_BLOW{"SetToBlow"};
};
