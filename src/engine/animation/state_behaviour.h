#pragma once
#include "engine/base/living_object.h"

class Animator;

// Code that runs while an animator is in a state. The state lists the class in its "behaviours", and each animator
// creates its own instance. In OnExit, Animator::state still returns the state that is being left.
class StateBehaviour : public LivingObject {
public:
    virtual void OnEnter(Animator&, int /*layer*/) {}
    virtual void OnUpdate(Animator&, int /*layer*/) {}
    virtual void OnExit(Animator&, int /*layer*/) {}
};
