#pragma once
#include "engine/base/task.h"
#include "presentation/effects/animators/AnimatorTriggerController.h"
#include "presentation/visuals/CharacterVisuals.h"

class DynamicMonoManager;

// A character that shows itself in front of the interface. All is empty where its model could not be loaded.
struct HolderVisuals {
    Ref<DynamicMonoManager> Model;  // an instance from the pools, for whoever asked to give back
    Material* CharacterMaterial = nullptr;
    AnimatorTriggerController Animator;
};

class VisualCharacterUtility {
public:
    static Task<HolderVisuals> LoadHolderVisualsAsync(const CharacterVisualElement& element, Scope& scope,
                                                      bool returnVisible = true);
};
