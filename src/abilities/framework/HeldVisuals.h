#pragma once
#include "presentation/assets/PooledInstance.h"
#include "presentation/visuals/VisualCharacterUtility.h"

// The loaded model of a character. Model and material are given back when this value ends.
//     HeldVisuals wumble(co_await VisualCharacterUtility::LoadHolderVisualsAsync(element, *_scope));
class HeldVisuals {
public:
    explicit HeldVisuals(const HolderVisuals& loaded)
        : Visual(loaded.Model.get()), Animator(loaded.Animator), _material(loaded.CharacterMaterial) {}
    HeldVisuals(const HeldVisuals&) = delete;
    ~HeldVisuals();

    void SetInFront(bool inFront);  // of the interface, as it is when it was loaded

    const PooledInstance Visual;  // empty where it could not be loaded
    AnimatorTriggerController Animator;

private:
    Material* _material;
};
