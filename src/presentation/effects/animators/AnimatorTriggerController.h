#pragma once
#include "engine/animation/animator.h"

// Drives an animator that may not exist yet: values that are set too early are kept for the animator.
class AnimatorTriggerController {
public:
    void Init(Animator* animator);
    void RemoveAnimator() { _animator = {}; }
    Animator* GetAnimator() const { return _animator.get(); }

    void TriggerAnimation(NameHash trigger);  // while there is no animator, only the last trigger is kept
    void SetBoolAnimation(NameHash parameter, bool value);
    void SetIntAnimation(NameHash parameter, int value);
    void PlayAnimationAtTime(NameHash state, float normalisedTime);

    // Returns the length of a clip in seconds, times `timeMultiplier`; 0 if there is no such clip.
    float GetAnimationTime(std::string_view clipName, float timeMultiplier = 1) const;

private:
    template <class T>
    struct Delayed {
        NameHash parameter;
        T value;
    };
    Ref<Animator> _animator;
    std::optional<NameHash> _setDelayedTrigger;
    std::vector<Delayed<bool>> _setDelayedBools;
    std::vector<Delayed<int>> _setDelayedInts;
};
