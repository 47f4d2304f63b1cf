#pragma once
#include "engine/animation/animator.h"

// Drives an animator that may not be there yet: what is set before it comes is kept for it.
class AnimatorTriggerController {
public:
    void Init(Animator* animator);
    void RemoveAnimator() { _animator = {}; }
    Animator* GetAnimator() const { return _animator.get(); }

    void TriggerAnimation(NameHash trigger);  // only the last one is kept
    void SetBoolAnimation(NameHash parameter, bool value);
    void SetIntAnimation(NameHash parameter, int value);
    void PlayAnimationAtTime(NameHash state, float normalisedTime);

    // Of a clip, in seconds. 0, and a line in the log, if there is none of that name.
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
