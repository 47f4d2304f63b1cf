#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/animation/state_behaviour.h"
#include "engine/data/content.h"

namespace {
// Sets bool parameters of an animator to false when it enters a state.
class DisableBoolBehaviour : public StateBehaviour {
public:
    void OnEnter(Animator& animator, int layer) override;

protected:
    std::vector<std::string> boolsToDisable;
};
}  // namespace

CONTENT(DisableBoolBehaviour, boolsToDisable)

void DisableBoolBehaviour::OnEnter(Animator& animator, int) {
    for (const std::string& name : boolsToDisable) animator.setBool(name, false);
}
