#include "presentation/effects/animators/AnimatorTriggerController.h"

#include <utility>

#include "engine/animation/state_machine.h"
#include "engine/base/log.h"

template <class Delayed, class T>
static void keep(std::vector<Delayed>& values, NameHash parameter, T value) {
    std::erase_if(values, [parameter](const Delayed& each) { return each.parameter == parameter; });
    values.push_back({parameter, value});
}

void AnimatorTriggerController::Init(Animator* animator) {
    if (!animator) return;
    _animator = animator;
    if (const auto trigger = std::exchange(_setDelayedTrigger, {})) animator->setTrigger(*trigger);
    for (const auto& each : std::exchange(_setDelayedBools, {})) animator->setBool(each.parameter, each.value);
    for (const auto& each : std::exchange(_setDelayedInts, {})) animator->setInt(each.parameter, each.value);
}

void AnimatorTriggerController::TriggerAnimation(NameHash trigger) {
    if (_animator) return _animator->setTrigger(trigger);
    _setDelayedTrigger = trigger;
}

void AnimatorTriggerController::SetBoolAnimation(NameHash parameter, bool value) {
    if (_animator) return _animator->setBool(parameter, value);
    keep(_setDelayedBools, parameter, value);
}

void AnimatorTriggerController::SetIntAnimation(NameHash parameter, int value) {
    if (_animator) return _animator->setInt(parameter, value);
    keep(_setDelayedInts, parameter, value);
}

void AnimatorTriggerController::PlayAnimationAtTime(NameHash state, float normalisedTime) {
    if (_animator) _animator->play(state, normalisedTime);
}

float AnimatorTriggerController::GetAnimationTime(std::string_view clipName, float timeMultiplier) const {
    const StateMachine* states = _animator ? _animator->states() : nullptr;
    if (!states) return 0;
    const auto found = states->clips.find(std::string(clipName));
    if (found != states->clips.end()) return found->second.length * timeMultiplier;
    logError("\"{}\" was not found in animator", clipName);
    return 0;
}
