#pragma once
#include "engine/base/ref.h"

class Animator;

// Silences the effects of an animator while somebody wishes so, for example while a popup shows its model. Effects that
// would have played meanwhile are not played later.
class AnimatorPfxRestrictions {
public:
    static void RestrictAnimator(Animator& animator);
    static void ReleaseAnimator(Animator& animator);  // Call this once for each restriction.
    static bool IsRestricted(const Animator& animator);
};

// Restricts an animator as long as it exists.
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
