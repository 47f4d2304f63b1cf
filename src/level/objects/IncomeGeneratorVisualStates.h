#pragma once
#include "engine/scene.h"
#include "level/objects/IncomeGeneratorMessages.h"

class ParticleTrigger;

// On the look of a building: which of its parts are seen in which state.
class IncomeGeneratorVisualStates : public Component {
public:
    void SetVisualState(IncomeGeneratorStates state, bool playTransition);

    struct VisualState {
        std::vector<IncomeGeneratorStates> State;
        std::vector<Ref<SceneObject>> Visual;
        Ref<class ParticleTrigger> ParticleTrigger;  // played when one of the states begins before the player's eyes
        FIELDS(State, Visual, ParticleTrigger)
    };

protected:
    std::vector<VisualState> VisualStates;
};
