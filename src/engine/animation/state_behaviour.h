#pragma once
#include "engine/base/living.h"

class Animator;

// What happens while an animator is in a state. Files name it in the state's "behaviours"; each animator has its own.
// Animator::state tells about the state, also in OnExit.
class StateBehaviour : public Living {
public:
    virtual void OnEnter(Animator&, int /*layer*/) {}
    virtual void OnUpdate(Animator&, int /*layer*/) {}
    virtual void OnExit(Animator&, int /*layer*/) {}
};
