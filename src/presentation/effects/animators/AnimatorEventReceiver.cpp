#include "presentation/effects/animators/AnimatorEventReceiver.h"

CONTENT(AnimatorEventReceiver, eventTriggerData)

void AnimatorEventReceiver::Awake() { on(OnEventPlayed, &AnimatorEventReceiver::EventTriggered); }

void AnimatorEventReceiver::EventTriggered(const AnimationEventID& eventID) {
    for (const AnimatorEngineEventData& data : eventTriggerData) {
        for (const Asset<AnimationEventID>& id : data.EventId) {
            if (id.get() != &eventID) continue;
            for (const Action& action : data.OnEventPlayed) action();
        }
    }
}
