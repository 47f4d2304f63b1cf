#pragma once
#include "engine/animation/state_behaviour.h"

// The base of what happens at certain moments of an animation, once in each turn of it. What a turn has not come to
// when the next one begins, or when the state is left, happens then.
class StateMoments : public StateBehaviour {
public:
    void OnEnter(Animator& animator, int layer) override;
    void OnUpdate(Animator& animator, int layer) override;
    void OnExit(Animator& animator, int layer) override;

protected:
    virtual void Reach(Animator& animator, float moment) = 0;  // from 0 to 1: all up to here that has not happened yet
    virtual void Reset() = 0;                                  // nothing has happened yet

private:
    double _turns = 0;
};
