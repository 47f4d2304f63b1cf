#pragma once
#include "level/layout/StateLook.h"

ENUM(GateStates, Locked, Available, Unlocked)

// Shows the parts of a gate's model that belong to the current state, and swings the gate open.
class GateVisualStates : public Component {
public:
    void SetVisualState(GateStates state, bool playTransition);
    void TriggerCelebrationParticle();  // Swings the gate open with a particle effect, when the level is completed.

protected:
    std::vector<StateLook<GateStates>> VisualStates;
    Ref<SceneObject> swingingGate;  // the animated gate that swings open; replaces all VisualStates while it is shown
    Ref<SceneObject> celebrationParticle;

private:
    void SwingOpen();
};
