#pragma once
#include "engine/base/ref.h"

class Animator;

// Stops the AnimatorPfxTriggerBehaviours of an animator from playing particle effects, for example while a popup shows
// its model. Suppressed effects are not played later.
class AnimatorPfxRestrictions {
public:
    static void RestrictAnimator(Animator& animator);
    static void ReleaseAnimator(Animator& animator);  // Call this once for each restriction.
    static bool IsRestricted(const Animator& animator);
};

// Restricts an animator for as long as this object exists.
class DisposableRestriction {
public:
    DisposableRestriction() = default;
    explicit DisposableRestriction(Animator& animator);
    DisposableRestriction(DisposableRestriction&& other) noexcept;
    DisposableRestriction& operator=(DisposableRestriction&& other) noexcept;
    ~DisposableRestriction() { Dispose(); }
    void Dispose();

private:
    Ref<Animator> _target;
};
