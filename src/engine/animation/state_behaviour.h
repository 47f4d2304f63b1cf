#pragma once
#include "engine/base/living_object.h"

class Animator;

// Code that runs while an animator is in a state. The state names the class in its "behaviours"; each animator makes an
// object of its own. Animator::state tells about the state, also in OnExit.
class StateBehaviour : public LivingObject {
public:
    virtual void OnEnter(Animator&, int /*layer*/) {}
    virtual void OnUpdate(Animator&, int /*layer*/) {}
    virtual void OnExit(Animator&, int /*layer*/) {}
};
