#pragma once
#include "engine/scene/prefab.h"
#include "presentation/effects/animators/AnimationEventID.h"

// Actions that are triggered by any of these animation events. Set in the prefab.
struct AnimatorEngineEventData {
    std::vector<Asset<AnimationEventID>> EventId;
    std::vector<Action> OnEventPlayed;
    FIELDS(EventId, OnEventPlayed)
};

// Receives animation events from the animators on its object and its children. Runs the actions that the prefab lists
// for an event. Other code can subscribe to OnEventPlayed.
class AnimatorEventReceiver : public Component {
public:
    Event<const AnimationEventID&> OnEventPlayed;

protected:
    void Awake() override;

    std::vector<AnimatorEngineEventData> eventTriggerData;

private:
    void EventTriggered(const AnimationEventID& eventID);
};
