#pragma once
#include "engine/scene/template.h"
#include "presentation/effects/animators/AnimationEventID.h"

// The actions that a template wants at some animation events.
struct AnimatorEngineEventData {
    std::vector<Asset<AnimationEventID>> EventId;
    std::vector<Action> OnEventPlayed;
    FIELDS(EventId, OnEventPlayed)
};

// Hears the events of the animators on its object and below, and passes them on: to what its template names, and to
// whoever subscribes.
class AnimatorEventReceiver : public Component {
public:
    Event<const AnimationEventID&> OnEventPlayed;

protected:
    void Awake() override;

    std::vector<AnimatorEngineEventData> eventTriggerData;

private:
    void EventTriggered(const AnimationEventID& eventID);
};
