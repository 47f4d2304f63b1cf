#include "ui/maker/GenericAnimatorEventListener.h"

#include <algorithm>

#include "engine/base/log.h"

CONTENT(GenericAnimatorEventListener, AllParticles)

void GenericAnimatorEventListener::OnClipEvent(Animator&, const ClipEvent& event, float) {
    if (event.name == "Trigger") Trigger(event.text);
}

void GenericAnimatorEventListener::Trigger(std::string_view id) {
    const auto found = std::ranges::find(AllParticles, id, &JubbleInteractionTrigger::ID);
    if (found == AllParticles.end()) return logError("Particle Trigger Not Found {}", id);
    for (const Action& action : found->TriggerActions) action();
}
