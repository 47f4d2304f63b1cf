#include "engine/animation/animator.h"
#include "presentation/audio/AudioAnimationManager.h"
#include "presentation/effects/animators/AnimationEventID.h"
#include "presentation/effects/animators/AnimatorEventReceiver.h"
#include "presentation/effects/animators/TimedStateBehaviour.h"

namespace {
struct AnimatorEventData {
    Asset<AnimationEventID> eventID;
    float NormalizedTimeTrigger = 0;  // 0 is the start of the state's clip, 1 its end
    AudioAnimatorPositionalData audioData;
    FIELDS(eventID, NormalizedTimeTrigger, audioData)

    bool _triggered = false;  // whether the event has been sent in the current loop of the clip
};

// Sends events at set times in an animator state, and plays their sounds. The events go to the nearest
// AnimatorEventReceiver on the animator's object or its parents.
class AnimatorEventTriggerBehaviour : public TimedStateBehaviour {
protected:
    void Reach(Animator& animator, float moment) override;
    void Reset() override;

    std::vector<AnimatorEventData> _eventData;

private:
    Ref<AnimatorEventReceiver> _receiver;
    Ref<AudioAnimationManager> _audioAnimationManager;
};
}  // namespace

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
        if (!_receiver) return;  // There is no receiver, or a listener to the previous event has destroyed it.
        if (data._triggered || data.NormalizedTimeTrigger > moment) continue;
        data._triggered = true;
        if (const AnimationEventID* id = data.eventID.get()) _receiver->OnEventPlayed(*id);
        const bool is3dSpace = _audioAnimationManager && _audioAnimationManager->Is3dSpace;
        if (_receiver) data.audioData.Play(is3dSpace, _receiver->object());
    }
}
