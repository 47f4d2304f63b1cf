#include "presentation/maker/DisableBoolBehaviour.h"

#include "engine/animation/animator.h"
#include "engine/data/content.h"

CONTENT(DisableBoolBehaviour, boolsToDisable)

void DisableBoolBehaviour::OnEnter(Animator& animator, int) {
    for (const std::string& name : boolsToDisable) animator.setBool(name, false);
}
