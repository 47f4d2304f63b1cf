#pragma once
#include "engine/animation/state_behaviour.h"

// Base class of state behaviours that trigger actions at set times in an animation, each time it plays. Actions that
// are still pending when the animation loops, or when the state ends, are triggered then.
class TimedStateBehaviour : public StateBehaviour {
public:
    void OnEnter(Animator& animator, int layer) override;
    void OnUpdate(Animator& animator, int layer) override;
    void OnExit(Animator& animator, int layer) override;

protected:
    virtual void Reach(Animator& animator, float moment) = 0;  // triggers all pending actions up to `moment` (0 to 1)
    virtual void Reset() = 0;                                  // makes all actions pending again

private:
    double _turns = 0;
};
