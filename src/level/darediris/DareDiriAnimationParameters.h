#pragma once
#include "engine/base/name_hash.h"

// Animator parameters of a dare diri (bomb). B_ marks bools, T_ marks triggers.
struct DareDiriAnimationParameters {
    static constexpr NameHash B_DRAGGING{"Dragging"};
    static constexpr NameHash B_MERGE{"Merging"};  // set while a bomb that can merge with this one is held over it
    static constexpr NameHash B_HOVERING_OVER_TARGET{"HoveringOverTarget"};
    static constexpr NameHash T_MERGED{"Merged"};
    static constexpr NameHash T_SPAWN{"Spawn"};
    static constexpr NameHash T_LAND{"Land"};
    static constexpr NameHash T_SET_TO_BLOW{"SetToBlow"};
};
