#pragma once
#include "engine/animation/clip_event.h"
#include "engine/scene/prefab.h"

struct JubbleInteractionTrigger {
    std::string ID;
    std::vector<Action> TriggerActions;
    FIELDS(ID, TriggerActions)
};

// Runs a trigger's actions when an animation clip reaches an event with the trigger's ID:
//     {"at": 0.3, "name": "Trigger", "text": "Sparks"}
class GenericAnimatorEventListener : public Component, public ClipListener {
public:
    void Trigger(std::string_view id);
    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    std::vector<JubbleInteractionTrigger> AllParticles;
};
