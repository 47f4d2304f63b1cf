#pragma once
#include "level/layout/StateLook.h"

ENUM(GateStates, Locked, Available, Unlocked)

// A component of a gate's model. It shows the parts that belong to the gate's state, and lets the doors swing open.
class GateVisualStates : public Component {
public:
    void SetVisualState(GateStates state, bool playTransition);
    void TriggerCelebrationParticle();  // Plays the effect when the level is won.

protected:
    std::vector<StateLook<GateStates>> VisualStates;
    Ref<SceneObject> swingingGate;  // replaces all VisualStates when the player sees the gate open
    Ref<SceneObject> celebrationParticle;

private:
    void SwingOpen();
};
