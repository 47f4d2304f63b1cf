#pragma once
#include "engine/animation/state_behaviour.h"

// The base of behaviours that do something at certain moments of an animation, each time that it plays. Moments that
// are still due when the animation begins again, or when the state is left, happen then.
class TimedStateBehaviour : public StateBehaviour {
public:
    void OnEnter(Animator& animator, int layer) override;
    void OnUpdate(Animator& animator, int layer) override;
    void OnExit(Animator& animator, int layer) override;

protected:
    virtual void Reach(Animator& animator, float moment) = 0;  // does what is due by `moment` (0 to 1) and not yet done
    virtual void Reset() = 0;                                  // forgets what has been done

private:
    double _turns = 0;
};
