#pragma once
#include "engine/animation/animator.h"

// Controls an animator that may not exist yet. Parameters set too early are stored, and applied by Init.
class AnimatorTriggerController {
public:
    void Init(Animator* animator);
    void RemoveAnimator() { _animator = {}; }
    Animator* GetAnimator() const { return _animator.get(); }

    void TriggerAnimation(NameHash trigger);  // without an animator, only the most recent trigger is stored
    void SetBoolAnimation(NameHash parameter, bool value);
    void SetIntAnimation(NameHash parameter, int value);
    void PlayAnimationAtTime(NameHash state, float normalisedTime);

    // Returns the length of a clip in seconds, times `timeMultiplier`; 0 if there is no animator or no such clip.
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
