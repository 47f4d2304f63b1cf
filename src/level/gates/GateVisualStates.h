#pragma once
#include "level/layout/StateLook.h"

ENUM(GateStates, Locked, Available, Unlocked)

// On the look of a gate: which of its parts are seen in which state, and how its doors swing open.
class GateVisualStates : public Component {
public:
    void SetVisualState(GateStates state, bool playTransition);
    void TriggerCelebrationParticle();  // the level is won

protected:
    std::vector<StateLook<GateStates>> VisualStates;
    Ref<SceneObject> swingingGate;  // takes the place of all of them when the player sees the gate open
    Ref<SceneObject> celebrationParticle;

private:
    void SwingOpen();
};
