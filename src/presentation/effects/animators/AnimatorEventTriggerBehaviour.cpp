#include "presentation/effects/animators/AnimatorEventTriggerBehaviour.h"

#include "engine/animation/animator.h"
#include "presentation/effects/animators/AnimatorEventReceiver.h"

CONTENT(AnimatorEventTriggerBehaviour, _eventData)

void AnimatorEventTriggerBehaviour::Reset() {
    for (AnimatorEventData& data : _eventData) data._triggered = false;
}

void AnimatorEventTriggerBehaviour::Reach(Animator& animator, float moment) {
    if (!_receiver) {
        _receiver = animator.object().getAbove<AnimatorEventReceiver>();
        _audioAnimationManager = animator.object().getAbove<AudioAnimationManager>();
    }
    for (AnimatorEventData& data : _eventData) {
        if (!_receiver) return;  // also when somebody who heard the last event has destroyed it
        if (data._triggered || data.NormalizedTimeTrigger > moment) continue;
        data._triggered = true;
        if (const AnimationEventID* id = data.eventID.get()) _receiver->OnEventPlayed(*id);
        const bool is3dSpace = _audioAnimationManager && _audioAnimationManager->Is3dSpace;
        if (_receiver) data.audioData.Play(is3dSpace, _receiver->object());
    }
}
