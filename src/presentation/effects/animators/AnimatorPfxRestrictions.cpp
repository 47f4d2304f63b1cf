#include "presentation/effects/animators/AnimatorPfxRestrictions.h"

#include <algorithm>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/base/log.h"

namespace {
struct Restriction {
    Ref<Animator> animator;
    int count;
};
}  // namespace

static PerGame<std::vector<Restriction>> restrictions;

static Restriction* find(const Animator& animator) {
    const auto found =
        std::ranges::find_if(*restrictions, [&](const Restriction& each) { return each.animator == &animator; });
    return found == restrictions->end() ? nullptr : &*found;
}

void AnimatorPfxRestrictions::RestrictAnimator(Animator& animator) {
    std::erase_if(*restrictions, [](const Restriction& each) { return !each.animator; });
    if (Restriction* found = find(animator)) {
        ++found->count;
    } else {
        restrictions->push_back({Ref<Animator>(&animator), 1});
    }
}

void AnimatorPfxRestrictions::ReleaseAnimator(Animator& animator) {
    Restriction* found = find(animator);
    if (!found) {
        return logError("[{}] Attempted to remove restriction on the animator '{}', but no restrictions are in place",
                        "AnimatorPfxRestrictions", animator.object().name);
    }
    if (--found->count == 0) restrictions->erase(restrictions->begin() + (found - restrictions->data()));
}

bool AnimatorPfxRestrictions::IsRestricted(const Animator& animator) { return find(animator); }

DisposableRestriction::DisposableRestriction(Animator& animator) : _target(&animator) {
    AnimatorPfxRestrictions::RestrictAnimator(animator);
}

DisposableRestriction::DisposableRestriction(DisposableRestriction&& other) noexcept
    : _target(std::exchange(other._target, {})) {}

DisposableRestriction& DisposableRestriction::operator=(DisposableRestriction&& other) noexcept {
    std::swap(_target, other._target);
    return *this;
}

void DisposableRestriction::Dispose() {
    if (_target) AnimatorPfxRestrictions::ReleaseAnimator(*_target);
    _target = {};
}
