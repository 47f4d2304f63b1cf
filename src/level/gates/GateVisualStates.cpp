#include "level/gates/GateVisualStates.h"

#include "engine/scene/prefab.h"

CONTENT(GateVisualStates, VisualStates, swingingGate, celebrationParticle)

void GateVisualStates::SetVisualState(GateStates state, bool playTransition) {
    if (swingingGate) swingingGate->setActive(false);
    for (const auto& look : VisualStates) look.Show(state, playTransition);
    if (state == GateStates::Unlocked && playTransition) SwingOpen();
}

void GateVisualStates::TriggerCelebrationParticle() {
    SwingOpen();
    if (celebrationParticle) celebrationParticle->setActive(true);
}

void GateVisualStates::SwingOpen() {
    if (!swingingGate) return;
    for (const auto& look : VisualStates) look.SetActive(false);
    swingingGate->setActive(true);
}
