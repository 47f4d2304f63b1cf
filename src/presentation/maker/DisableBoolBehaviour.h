#pragma once
#include <string>
#include <vector>

#include "engine/animation/state_behaviour.h"

// Puts an animator's switches back when a state begins.
class DisableBoolBehaviour : public StateBehaviour {
public:
    void OnEnter(Animator& animator, int layer) override;

protected:
    std::vector<std::string> boolsToDisable;
};
