#pragma once
#include "engine/scene/scene.h"
#include "presentation/audio/AudioAnimationManager.h"
#include "presentation/effects/animators/AnimationEventID.h"
#include "presentation/effects/animators/StateMoments.h"

class AnimatorEventReceiver;

struct AnimatorEventData {
    Asset<AnimationEventID> eventID;
    float NormalizedTimeTrigger = 0;  // 0 is the start of the state's clip, 1 its end
    AudioAnimatorPositionalData audioData;
    FIELDS(eventID, NormalizedTimeTrigger, audioData)

    bool _triggered = false;  // in this turn of the clip
};

// Tells the AnimatorEventReceiver on an animator's object, or above, of moments of a state, and lets them be heard.
class AnimatorEventTriggerBehaviour : public StateMoments {
protected:
    void Reach(Animator& animator, float moment) override;
    void Reset() override;

    std::vector<AnimatorEventData> _eventData;

private:
    Ref<AnimatorEventReceiver> _receiver;
    Ref<AudioAnimationManager> _audioAnimationManager;
};
