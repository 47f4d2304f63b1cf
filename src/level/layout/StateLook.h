#pragma once
#include <algorithm>

#include "engine/scene/scene.h"
#include "presentation/effects/particles/ParticleTrigger.h"

// Parts of a building's or gate's model that are visible only in certain states.
template <class States>
struct StateLook {
    std::vector<States> State;
    std::vector<Ref<SceneObject>> Visual;
    Ref<class ParticleTrigger> ParticleTrigger;  // played when one of these states is entered with a visible transition
    FIELDS(State, Visual, ParticleTrigger)

    void Show(States state, bool playTransition) const {
        const bool shown = std::ranges::find(State, state) != State.end();
        if (shown && playTransition && ParticleTrigger) ParticleTrigger->Play();
        SetActive(shown);
    }
    void SetActive(bool active) const {
        for (const Ref<SceneObject>& visual : Visual) {
            if (visual) visual->setActive(active);
        }
    }
};
