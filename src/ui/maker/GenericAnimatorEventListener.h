#pragma once
#include "engine/animation/clip_event.h"
#include "engine/scene/template.h"

struct JubbleInteractionTrigger {
    std::string ID;
    std::vector<Action> TriggerActions;
    FIELDS(ID, TriggerActions)
};

// Lets a moment of a clip do what the template wires up: {"at": 0.3, "name": "Trigger", "text": "Sparks"}.
class GenericAnimatorEventListener : public Component, public ClipListener {
public:
    void Trigger(std::string_view id);
    void OnClipEvent(Animator& animator, const ClipEvent& event, float weight) override;

protected:
    std::vector<JubbleInteractionTrigger> AllParticles;
};
