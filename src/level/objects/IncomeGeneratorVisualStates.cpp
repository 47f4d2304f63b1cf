#include "level/objects/IncomeGeneratorVisualStates.h"

#include <algorithm>

#include "engine/template.h"
#include "presentation/effects/ParticleTrigger.h"

CONTENT(IncomeGeneratorVisualStates, VisualStates)

void IncomeGeneratorVisualStates::SetVisualState(IncomeGeneratorStates state, bool playTransition) {
    for (const VisualState& each : VisualStates) {
        const bool shown = std::ranges::find(each.State, state) != each.State.end();
        if (shown && playTransition && each.ParticleTrigger) each.ParticleTrigger->Play();
        for (const Ref<SceneObject>& visual : each.Visual) {
            if (visual) visual->setActive(shown);
        }
    }
}
