#pragma once
#include "engine/animation/clip_event.h"
#include "engine/scene/prefab.h"

struct JubbleInteractionTrigger {
    std::string ID;
    std::vector<Action> TriggerActions;
    FIELDS(ID, TriggerActions)
};

// Runs the actions of a trigger when a clip reaches an event that names the trigger:
//     {"at": 0.3, "name": "Trigger", "text": "Sparks"}
class GenericAnimatorEventListener : public Component, public ClipListener {
public:
    void Trigger(std::string_view id);
    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    std::vector<JubbleInteractionTrigger> AllParticles;
};
