#pragma once
#include "presentation/assets/PooledInstance.h"
#include "presentation/effects/animators/AnimatorTriggerController.h"
#include "presentation/visuals/CharacterVisuals.h"

// The dressed model of a character, in front of the interface. It goes back to its pool when this value ends.
struct HeldVisuals {
    HeldVisuals() = default;
    HeldVisuals(const CharacterVisualElement& element, Scope& scope, bool isVisible = true);

    void SetInFront(bool inFront);  // of the interface

    PooledInstance Visual;  // empty where it could not be loaded, which was logged
    AnimatorTriggerController Animator;
};
