#pragma once
#include "engine/animation/tween.h"
#include "engine/base/name_hash.h"
#include "engine/base/task.h"

class Animator;
class SceneObject;

// These functions move an object in ready-made ways and return the motion, or wait for the end of a motion:
//
//     punchScale(*this, icon, {.by = {0.2f, 0.2f, 0.2f}});
//     co_await endOf(jump(*this, box, target, 5, {0.75, Ease::OutSine}));
//
// Punches and shakes leave the object as they found it, unless they are stopped. One that begins while another runs
// goes on from where the object is then, so that nothing jumps, grows or drifts. Their positions and rotations are
// local; rotations are in degrees.

// Swings an object out and back. With more than two swings it goes to and fro, each time less far.
struct Punch {
    Vec3 by{0.2f, 0.2f, 0.2f};
    double seconds = 0.2;
    int vibrato = 1;       // swings a second; there are at least two in all: out, and back
    float elasticity = 1;  // how far it swings to the other side, from 0 to 1
    double delay = 0;
    Ease ease = Ease::OutQuad;  // the ease of each swing
    int rounds = 1;
    FIELDS(by, seconds, vibrato, elasticity, delay, ease, rounds)
};
Motion punchPosition(LivingObject& owner, SceneObject& object, const Punch& punch);
Motion punchScale(LivingObject& owner, SceneObject& object, const Punch& punch = {});
Motion punchRotation(LivingObject& owner, SceneObject& object, const Punch& punch);

// Shakes an object along each axis that has a strength. Shaking uses none of the game's random numbers.
struct Shake {
    Vec3 strength{1, 1, 1};
    double seconds = 0.3;
    int vibrato = 10;       // swings a second
    float randomness = 90;  // degrees by which the direction of a swing may differ from straight back
    bool fadesOut = true;
    double delay = 0;
    FIELDS(strength, seconds, vibrato, randomness, fadesOut, delay)
};
Motion shakePosition(LivingObject& owner, SceneObject& object, const Shake& shake);
Motion shakeScale(LivingObject& owner, SceneObject& object, const Shake& shake);
Motion shakeRotation(LivingObject& owner, SceneObject& object, const Shake& shake);

// Moves an object to a place in the world, in `jumps` arcs of this height. The ease applies to the straight way to that
// place, not to the arcs above it.
Motion jump(LivingObject& owner, SceneObject& object, Vec3 to, float height, const Timing& timing, int jumps = 1);

// `co_await endOf(motion)` waits until the motion is over or stopped.
inline auto endOf(Motion motion) {
    return until([motion] { return !motion.running(); });
}

// `co_await endOf(*_animator, "Open")` waits until the state "Open" has been entered, by `play` or a transition, and
// its clip has played through or the state was left. The wait ends at once if the animator is off, gone or without such
// a state.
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
