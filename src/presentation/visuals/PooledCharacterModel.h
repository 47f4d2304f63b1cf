#pragma once
#include "presentation/assets/PooledInstance.h"
#include "presentation/effects/animators/AnimatorTriggerController.h"
#include "presentation/visuals/CharacterVisuals.h"

// Holds the dressed model of a character, in front of the interface. The model goes back to its pool when this value
// ends.
struct PooledCharacterModel {
    PooledCharacterModel() = default;
    PooledCharacterModel(const CharacterVisualElement& element, Scope& scope, bool isVisible = true);

    void SetInFront(bool inFront);  // puts the model in front of the interface, or takes it back

    PooledInstance Visual;  // empty if the model could not be loaded
    AnimatorTriggerController Animator;
};
