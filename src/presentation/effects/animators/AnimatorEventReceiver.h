#pragma once
#include "engine/scene/prefab.h"
#include "presentation/effects/animators/AnimationEventID.h"

// Actions that run when one of these animation events happens. A prefab lists them.
struct AnimatorEngineEventData {
    std::vector<Asset<AnimationEventID>> EventId;
    std::vector<Action> OnEventPlayed;
    FIELDS(EventId, OnEventPlayed)
};

// Receives the events of the animators on its object and below. Runs the prefab's actions for each event, and tells
// whoever subscribes to OnEventPlayed.
class AnimatorEventReceiver : public Component {
public:
    Event<const AnimationEventID&> OnEventPlayed;

protected:
    void Awake() override;

    std::vector<AnimatorEngineEventData> eventTriggerData;

private:
    void EventTriggered(const AnimationEventID& eventID);
};
