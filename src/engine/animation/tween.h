#pragma once
#include "engine/base/callback.h"
#include "engine/base/pool_allocated.h"
#include "engine/math/ease.h"
#include "engine/math/math.h"

class LivingObject;

// The duration, ease, delay and repetition of a motion. In files: {"seconds": 0.12, "ease": "OutBack"}.
struct Timing {
    double seconds = 1;
    Ease ease = Ease::OutQuad;
    double delay = 0;
    int rounds = 1;             // 0: loops until it is stopped
    bool backAndForth = false;  // every second round runs backwards
    FIELDS(seconds, ease, delay, rounds, backAndForth)
};

// A handle to a motion, such as one started with tween(). The motion advances in each frame's Animate phase until it is
// over or its owner ends, even if nobody keeps the handle.
class Motion {
public:
    Motion() = default;
    bool running() const { return _life.going(); }
    void stop();           // stops where it is, without calling `then`
    void restart();        // may also be called from the motion's own `then`
    void finish();         // jumps to the end and calls `then`; an endless motion just stops
    Motion& inRealTime();  // ignores the game's time scale; call this right after the start

    // These functions set a callback for the end of the motion or of each round: a lambda, or
    // callback(&Panel::OnShown).

    template <class F>
    Motion& then(F next) {
        setThen(callbackOf(next));
        return *this;
    }
    template <class F>
    Motion& eachRound(F next) {
        setEachRound(callbackOf(next));
        return *this;
    }

    class State;

protected:
    explicit Motion(State* state);
    template <class F>
    Callback<> callbackOf(F function) const {
        if constexpr (std::is_convertible_v<F, Callback<>>) {
            return function;
        } else {
            return {owner(), function};
        }
    }
    Life owner() const;
    void setThen(const Callback<>& next);
    void setEachRound(const Callback<>& next);

    friend class MotionSequence;
    friend Motion startMotion(State* state);
    State* _state = nullptr;
    Life _life;
};

// Interpolates from `from` to `to`, and passes the value to `set` in each frame:
//     tween(*this, {0.2, Ease::OutCubic}, 0.f, 1.f, [this](float alpha) { _group->setAlpha(alpha); });
template <class T, class F>
Motion tween(LivingObject& owner, const Timing& timing, const T& from, const std::type_identity_t<T>& to, F set);

// Plays motions and calls functions, in sequence or at the same time:
//     MotionSequence(*this).add(tween(…)).with(tween(…)).pause(0.1).call([this] { Shake(); }).then(…);
class MotionSequence : public Motion {
public:
    explicit MotionSequence(LivingObject& owner, int rounds = 1);
    MotionSequence& add(Motion motion) { return at(length(), motion); }     // starts after everything added so far
    MotionSequence& with(Motion motion) { return at(_lastStart, motion); }  // starts together with the previous motion
    MotionSequence& at(double start, Motion motion);
    MotionSequence& pause(double seconds);
    template <class F>
    MotionSequence& call(F function) {
        return callAt(length(), function);
    }
    template <class F>
    MotionSequence& callAt(double start, F function) {
        addCall(start, callbackOf(function));
        return *this;
    }
    double length() const;  // the length of one round, in seconds

private:
    void addCall(double start, const Callback<>& call);
    double _lastStart = 0;
};

// The rest of this file is only needed to implement motions.

class Motion::State : public PoolAllocated {
public:
    State(const Life& owner, const Timing& timing);
    virtual ~State();
    State(const State&) = delete;

protected:
    virtual void apply(float share) = 0;
    virtual void applyTime(double seconds);  // `seconds` since the start of the round
    virtual void beginRound() {}

private:
    friend class Motion;
    friend class Motions;
    friend class MotionSequence;
    friend class SequenceState;
    bool moveTo(double time);  // `time` is measured from the motion's start; returns true when the motion is over
    double now() const;

    Life _life = Life::begin(), _owner;
    Timing _timing;
    double _start = 0;  // start time, as given by now(); for a part of a sequence, seconds from the start of the round
    long _round = 0;
    bool _over = false, _restarted = false, _isPart = false, _isInRealTime = false;
    Callback<> _then, _eachRound;
    State* _next = nullptr;  // the next part of the same sequence
};

Motion startMotion(Motion::State* state);

template <class T, class F>
Motion tween(LivingObject& owner, const Timing& timing, const T& from, const std::type_identity_t<T>& to, F set) {
    struct Change final : Motion::State {
        Change(LivingObject& owner, const Timing& timing, const T& from, const T& to, F set)
            : State(lifeOf(owner), timing), from(from), to(to), set(set) {}
        void apply(float share) override {
            if constexpr (std::is_same_v<T, Quat>) {
                set(slerp(from, to, share));
            } else {
                set(lerp(from, to, share));
            }
        }
        T from, to;
        F set;
    };
    return startMotion(new Change(owner, timing, from, to, set));
}
