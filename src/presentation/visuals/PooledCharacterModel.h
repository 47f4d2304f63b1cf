#pragma once
#include "presentation/assets/PooledInstance.h"
#include "presentation/effects/animators/AnimatorTriggerController.h"
#include "presentation/visuals/CharacterVisuals.h"

// Owns a pooled character model with its accessories and materials, initially in front of the UI. The model returns to
// its pool when this object is destroyed.
struct PooledCharacterModel {
    PooledCharacterModel() = default;
    PooledCharacterModel(const CharacterVisualElement& element, Scope& scope, bool isVisible = true);

    void SetInFront(bool inFront);  // sets whether the model is drawn in front of the UI

    PooledInstance Visual;  // empty if the model could not be loaded
    AnimatorTriggerController Animator;
};
