#include "presentation/effects/animators/TimedStateBehaviour.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/animator.h"

void TimedStateBehaviour::OnEnter(Animator&, int) {
    _turns = 0;
    Reset();
}

void TimedStateBehaviour::OnUpdate(Animator& animator, int layer) {
    const Animator::State state = animator.state(layer);
    if (!state.loops) return Reach(animator, float(std::min(state.time, 1.0)));
    const double turns = std::floor(state.time);
    if (turns > _turns) {
        Reach(animator, 1);
        _turns = turns;
        Reset();
    }
    Reach(animator, float(state.time - turns));
}

void TimedStateBehaviour::OnExit(Animator& animator, int) {
    Reach(animator, 1);
    _turns = 0;
    Reset();
}
