#pragma once
#include "engine/base/callback.h"
#include "engine/base/pool_allocated.h"
#include "engine/math/ease.h"
#include "engine/math/math.h"

class LivingObject;

// When, how long and how evenly a motion runs. Designers write it too: {"seconds": 0.12, "ease": "OutBack"}.
struct Timing {
    double seconds = 1;
    Ease ease = Ease::OutQuad;
    double delay = 0;
    int rounds = 1;             // 0: repeats until it is stopped
    bool backAndForth = false;  // every second round runs backwards
    FIELDS(seconds, ease, delay, rounds, backAndForth)
};

// A motion that was started with tween() or MotionSequence. It goes on without this handle, step by step in each
// frame's Animate phase, until it is over or its owner ends.
class Motion {
public:
    Motion() = default;
    bool running() const { return _life.going(); }
    void stop();           // leaves everything where it is and calls nothing
    void restart();        // may also be called in the motion's own `then`
    void finish();         // jumps to its end and calls what follows; a motion without an end just stops
    Motion& inRealTime();  // ignores the game's time scale; call this right after the start

    // Sets what happens at the motion's end (`then`) or at the end of each round: a lambda, or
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

// Moves a value from `from` to `to`, and hands it to `set` in each frame:
//     tween(*this, {0.2, Ease::OutCubic}, 0.f, 1.f, [this](float alpha) { _group->setAlpha(alpha); });
template <class T, class F>
Motion tween(LivingObject& owner, const Timing& timing, const T& from, const std::type_identity_t<T>& to, F set);

// Plays motions and calls, one after the other or together.
//     MotionSequence(*this).add(tween(…)).with(tween(…)).pause(0.1).call([this] { Shake(); }).then(…);
class MotionSequence : public Motion {
public:
    explicit MotionSequence(LivingObject& owner, int rounds = 1);
    MotionSequence& add(Motion motion) { return at(length(), motion); }     // begins when all before it are over
    MotionSequence& with(Motion motion) { return at(_lastStart, motion); }  // begins together with the motion before it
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

// The code from here on makes the motions run.

class Motion::State : public PoolAllocated {
public:
    State(const Life& owner, const Timing& timing);
    virtual ~State();
    State(const State&) = delete;

protected:
    virtual void apply(float share) = 0;
    virtual void applyTime(double seconds);  // `seconds` count from the beginning of the round
    virtual void beginRound() {}

private:
    friend class Motion;
    friend class Motions;
    friend class MotionSequence;
    friend class SequenceState;
    bool moveTo(double time);  // `time` counts from the motion's start; returns true when the motion is over
    double now() const;

    Life _life = Life::begin(), _owner;
    Timing _timing;
    double _start = 0;  // when the motion began, on the clock of the game or of its sequence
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
