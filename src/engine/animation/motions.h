#pragma once
#include "engine/animation/tween.h"
#include "engine/base/name_hash.h"
#include "engine/base/task.h"

class Animator;
class SceneObject;

// Ready-made motions, and functions that wait for the end of a motion:
//
//     punchScale(*this, icon, {.by = {0.2f, 0.2f, 0.2f}});
//     co_await endOf(jump(*this, box, target, 5, {0.75, Ease::OutSine}));
//
// Punches and shakes return the object to its original pose, unless they are stopped. One that starts during another
// continues from the object's current pose, so nothing jumps or drifts. They work in local space; rotations are in
// degrees.

// Swings an object out and back. With more than two swings, it oscillates and each swing is smaller.
struct Punch {
    Vec3 by{0.2f, 0.2f, 0.2f};
    double seconds = 0.2;
    int vibrato = 1;       // swings per second; a punch has at least two: out and back
    float elasticity = 1;  // how far it overshoots to the other side, from 0 to 1
    double delay = 0;
    Ease ease = Ease::OutQuad;  // the ease of each swing
    int rounds = 1;
    FIELDS(by, seconds, vibrato, elasticity, delay, ease, rounds)
};
Motion punchPosition(LivingObject& owner, SceneObject& object, const Punch& punch);
Motion punchScale(LivingObject& owner, SceneObject& object, const Punch& punch = {});
Motion punchRotation(LivingObject& owner, SceneObject& object, const Punch& punch);

// Shakes an object along each axis with a non-zero strength. Does not use the game's random number generator.
struct Shake {
    Vec3 strength{1, 1, 1};
    double seconds = 0.3;
    int vibrato = 10;       // swings per second
    float randomness = 90;  // maximum random deviation of a swing's direction, in degrees
    bool fadesOut = true;
    double delay = 0;
    FIELDS(strength, seconds, vibrato, randomness, fadesOut, delay)
};
Motion shakePosition(LivingObject& owner, SceneObject& object, const Shake& shake);
Motion shakeScale(LivingObject& owner, SceneObject& object, const Shake& shake);
Motion shakeRotation(LivingObject& owner, SceneObject& object, const Shake& shake);

// Moves an object to a world position in `jumps` arcs of this height. The ease affects the movement along the straight
// line, but not the arcs.
Motion jump(LivingObject& owner, SceneObject& object, Vec3 to, float height, const Timing& timing, int jumps = 1);

// `co_await endOf(motion)` waits until the motion is over or stopped.
inline auto endOf(Motion motion) {
    return until([motion] { return !motion.running(); });
}

// `co_await endOf(*_animator, "Open")` waits until the state "Open" is entered, and then until its clip ends or the
// state is left. The wait ends at once if the animator is disabled, destroyed or has no such state.
class WaitForStateEnd final : public WaitCondition {
public:
    WaitForStateEnd(Animator& animator, NameHash state, int layer);
    bool over() override;

private:
    Ref<Animator> _animator;
    NameHash _state;
    int _layer;
    bool _wasEntered;
};
inline WaitForStateEnd endOf(Animator& animator, NameHash state, int layer = 0) { return {animator, state, layer}; }
