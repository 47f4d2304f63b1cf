#include "engine/animation/motions.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/animation/state_machine.h"
#include "engine/base/game.h"

namespace {
class Swing;
enum class Swung { Position, Scale, Rotation };

// An object's pose without any punch or shake.
struct RestingPose {
    Vec3 position, scale;
    Quat rotation;
};

// The punch or shake that currently animates an object's position, scale or rotation.
struct SwingHold {
    Ref<SceneObject> object;
    Swung what;
    Motion motion;
    const Swing* swing;  // the Motion::State of `motion`
    RestingPose rest;
    Vec3 offset;  // the object's current offset from its resting pose
};
PerGame<std::vector<SwingHold>> swingHolds;

// Moves an object through a series of offsets from its resting pose, and back.
class Swing : public Motion::State {
public:
    Swing(LivingObject& owner, SceneObject& object, Swung what, double seconds, int vibrato, double delay, int rounds,
          Ease ease)
        : State(lifeOf(owner), {seconds, Ease::Linear, delay, rounds}),
          _swings(std::max(int(vibrato * seconds), 2)),
          _object(&object),
          _what(what),
          _ease(ease) {}
    Motion start() { return _self = startMotion(this); }

protected:
    virtual Vec3 offsetAfter(int swing) const = 0;
    float strengthOf(int swing) const { return 1 - float(swing) / float(_swings); }

private:
    void apply(float share) override {
        SwingHold* hold = _object ? ownHold() : nullptr;
        if (!hold) return;
        const Vec3 offset = hold->offset = offsetAt(share);
        switch (_what) {
            case Swung::Position: _object->setLocalPosition(hold->rest.position + offset); break;
            case Swung::Scale: _object->setLocalScale(hold->rest.scale + offset); break;
            case Swung::Rotation: _object->setLocalRotation(hold->rest.rotation * Quat::fromEuler(offset)); break;
        }
        if (share >= 1) hold->motion = {};  // finished; the next swing records the resting pose again
    }

    // Each swing lasts longer than the previous one: their durations are in the ratio 1 : 2 : 3 …
    Vec3 offsetAt(float share) const {
        float parts = share * float(_swings * (_swings + 1) / 2);
        int swing = 0;
        while (swing < _swings && parts >= float(swing + 1)) parts -= float(++swing);
        if (swing == _swings) return {};
        const Vec3 from = swing == 0 ? _firstOffset : offsetAfter(swing - 1);
        const Vec3 to = swing == _swings - 1 ? Vec3() : offsetAfter(swing);
        return lerp(from, to, ease(_ease, parts / float(swing + 1)));
    }

    // Takes over the object at the start of each round. Returns this swing's hold on it, or null if another swing has
    // taken over since then.
    SwingHold* ownHold() {
        if (!std::exchange(_hasBegun, true)) return &takeOver();
        SwingHold* hold = findHold();
        return hold && hold->swing == this ? hold : nullptr;
    }

    SwingHold* findHold() const {
        const auto found = std::ranges::find_if(
            *swingHolds, [&](const SwingHold& hold) { return hold.object == _object && hold.what == _what; });
        return found == swingHolds->end() ? nullptr : &*found;
    }

    // Takes over the object. If another swing is still running, this one keeps that swing's resting pose and starts
    // from the object's current offset.
    SwingHold& takeOver() {
        std::erase_if(*swingHolds, [](const SwingHold& hold) { return !hold.motion.running(); });
        SwingHold* hold = findHold();
        if (!hold) {
            const RestingPose rest{_object->localPosition(), _object->localScale(), _object->localRotation()};
            hold = &swingHolds->emplace_back(SwingHold{_object, _what, {}, nullptr, rest, {}});
        }
        hold->motion = _self;
        hold->swing = this;
        _firstOffset = hold->offset;
        return *hold;
    }
    void beginRound() override { _hasBegun = false; }

    int _swings;
    Ref<SceneObject> _object;
    Swung _what;
    Ease _ease;
    Motion _self;
    Vec3 _firstOffset;
    bool _hasBegun = false;
};

class PunchSwing final : public Swing {
public:
    PunchSwing(LivingObject& owner, SceneObject& object, Swung what, const Punch& punch)
        : Swing(owner, object, what, punch.seconds, punch.vibrato, punch.delay, punch.rounds, punch.ease),
          _by(punch.by),
          _elasticity(clamp(punch.elasticity, 0.f, 1.f)) {}

private:
    Vec3 offsetAfter(int swing) const override { return _by * strengthOf(swing) * (swing % 2 ? -_elasticity : 1); }
    Vec3 _by;
    float _elasticity;
};

class ShakeSwing final : public Swing {
public:
    ShakeSwing(LivingObject& owner, SceneObject& object, Swung what, const Shake& shake)
        : Swing(owner, object, what, shake.seconds, shake.vibrato, shake.delay, 1, Ease::OutQuad),
          _shake(shake),
          _seed(float(std::fmod(Game::current().time(), 100))) {}

private:
    Vec3 offsetAfter(int swing) const override {
        const auto noise = [&](float row) { return std::sin(_seed * 37 + float(swing) * row); };
        const float turn =
            (45 + 180 * float(swing) + _shake.randomness * noise(12.9898f)) * std::numbers::pi_v<float> / 180;
        const Vec3 most = _shake.strength * (_shake.fadesOut ? strengthOf(swing) : 1);
        return most * Vec3{std::cos(turn), std::sin(turn), (swing % 2 ? -1 : 1) * (0.75f + noise(78.233f) / 4)};
    }
    Shake _shake;
    float _seed;
};
}  // namespace

Motion punchPosition(LivingObject& owner, SceneObject& object, const Punch& punch) {
    return (new PunchSwing(owner, object, Swung::Position, punch))->start();
}
Motion punchScale(LivingObject& owner, SceneObject& object, const Punch& punch) {
    return (new PunchSwing(owner, object, Swung::Scale, punch))->start();
}
Motion punchRotation(LivingObject& owner, SceneObject& object, const Punch& punch) {
    return (new PunchSwing(owner, object, Swung::Rotation, punch))->start();
}

Motion shakePosition(LivingObject& owner, SceneObject& object, const Shake& shake) {
    return (new ShakeSwing(owner, object, Swung::Position, shake))->start();
}
Motion shakeScale(LivingObject& owner, SceneObject& object, const Shake& shake) {
    return (new ShakeSwing(owner, object, Swung::Scale, shake))->start();
}
Motion shakeRotation(LivingObject& owner, SceneObject& object, const Shake& shake) {
    return (new ShakeSwing(owner, object, Swung::Rotation, shake))->start();
}

Motion jump(LivingObject& owner, SceneObject& object, Vec3 to, float height, const Timing& timing, int jumps) {
    Timing even = timing;
    even.ease = Ease::Linear;
    // The start position is read at the first step, because a jump in a sequence starts later than this call.
    auto step = [moved = Ref<SceneObject>(&object), from = std::optional<Vec3>(), to, height, jumps,
                 way = timing.ease](float share) mutable {
        if (!moved) return;
        if (!from) from = moved->position();
        const float arc = std::fmod(share * float(jumps), 1.f);
        moved->setPosition(share >= 1 ? to
                                      : lerp(*from, to, ease(way, share)) + Vec3{0, 4 * height * arc * (1 - arc), 0});
    };
    return tween(owner, even, 0.f, 1.f, step);
}

WaitForStateEnd::WaitForStateEnd(Animator& animator, NameHash state, int layer)
    : _animator(&animator), _state(state), _layer(layer), _wasEntered(animator.state(layer).name == state) {}

bool WaitForStateEnd::over() {
    const StateMachine* machine = _animator && _animator->running() ? _animator->states() : nullptr;
    if (!machine || size_t(_layer) >= machine->layers.size() || !machine->layers[_layer].find(_state)) return true;
    const Animator::State now = _animator->state(_layer);
    if (now.name != _state) return _wasEntered;
    _wasEntered = true;
    return now.time >= 1;
}
