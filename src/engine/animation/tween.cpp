#include "engine/animation/tween.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/base/game.h"
#include "engine/base/living_object.h"
#include "engine/base/log.h"
#include "engine/base/one_per_game.h"

static constexpr double slack = 1e-9;     // seconds; tolerance for rounding errors in summed frame times
static constexpr double shortest = 1e-4;  // seconds; a shorter motion counts as instant

// Owns and updates the motions of a game, except the parts of sequences.
class Motions : public LivingObject {
public:
    Motions() { on(Game::current().phase(Phase::Animate), &Motions::step); }
    ~Motions() override { end(); }
    static Motions& current();

    void add(Motion::State* state) { _running.emplace_back(state); }
    std::unique_ptr<Motion::State> take(Motion::State* state) {
        const auto found = std::ranges::find(_running, state, &std::unique_ptr<Motion::State>::get);
        return found == _running.end() ? nullptr : std::move(*found);
    }

private:
    void step() {
        for (size_t i = 0, count = _running.size(); i < count; ++i) {
            Motion::State* state = _running[i].get();
            if (!state) continue;
            try {
                state->_over = state->_over || !state->_owner.going() || state->moveTo(state->now() - state->_start);
            } catch (const std::exception& error) {
                logError("A motion ends early: {}", error.what());
                state->_over = true;
            }
        }
        std::erase_if(_running, [](const auto& state) { return !state || state->_over; });
    }

    std::vector<std::unique_ptr<Motion::State>> _running;
};

Motions& Motions::current() { return onePerGame<Motions>(); }

Motion::State::State(const Life& owner, const Timing& timing)
    : _owner(owner), _timing(timing), _start(Game::current().time()) {}

Motion::State::~State() {
    _life.end();
    _life.free();
}

double Motion::State::now() const { return _isInRealTime ? Game::current().realTime() : Game::current().time(); }

void Motion::State::applyTime(double seconds) {
    double share = _timing.seconds > shortest ? seconds / _timing.seconds : 1;
    if (_timing.backAndForth && _round % 2) share = 1 - share;
    // The ends are exactly 0 and 1, whatever the ease would return there.
    apply(share <= 0 ? 0 : share >= 1 ? 1 : ease(_timing.ease, float(share)));
}

bool Motion::State::moveTo(double time) {
    time -= _timing.delay;
    if (time < 0) return false;
    const double length = _timing.seconds > shortest ? _timing.seconds : 0;
    const bool isEndless = _timing.rounds <= 0 && length > 0;
    if (length == 0) _round = std::max(_timing.rounds, 1) - 1;
    _restarted = false;
    while (time >= (_round + 1) * length - slack) {
        applyTime(length);
        if (!_over) _eachRound();
        if (_over || _restarted) return _over;
        if (!isEndless && _round + 1 >= _timing.rounds) {
            _over = true;
            _then();
            return _over;
        }
        ++_round;
        beginRound();
    }
    applyTime(time - _round * length);
    return _over;
}

Motion startMotion(Motion::State* state) {
    Motions::current().add(state);
    return Motion(state);
}

Motion::Motion(State* state) : _state(state), _life(state->_life) {}

void Motion::stop() {
    if (!running()) return;
    _state->_over = true;
    _state->_life.end();
}

void Motion::restart() {
    if (!running()) return;
    if (!_state->_isPart) _state->_start = _state->now();
    _state->_over = false;
    _state->_restarted = true;
    _state->_round = 0;
    _state->beginRound();
}

void Motion::finish() {
    if (!running() || _state->_over) return;
    const Timing& timing = _state->_timing;
    State* state = _state;  // `then` may assign another motion to this handle
    const bool goesOn = timing.rounds > 0 && state->_owner.going() &&
                        !state->moveTo(timing.delay + timing.seconds * timing.rounds + shortest);
    if (!goesOn) Motion(state).stop();
}

Motion& Motion::inRealTime() {
    if (!running()) return *this;
    _state->_isInRealTime = true;
    _state->_start = _state->now();
    return *this;
}

Life Motion::owner() const { return running() ? _state->_owner : Life(); }

void Motion::setThen(const Callback<>& next) {
    if (running()) _state->_then = next;
}
void Motion::setEachRound(const Callback<>& next) {
    if (running()) _state->_eachRound = next;
}

class SequenceState final : public Motion::State {
public:
    SequenceState(const Life& owner, int rounds) : State(owner, {.seconds = 0, .rounds = rounds}) {}
    ~SequenceState() override {
        while (_parts) delete std::exchange(_parts, _parts->_next);
    }

    // Keeps the parts sorted by start time. Parts that start together keep the order in which they were added.
    void add(std::unique_ptr<Motion::State> part, double start) {
        const Timing& timing = part->_timing;
        wait(start + timing.delay + timing.seconds * std::max(timing.rounds, 1) - length());
        part->_start = start;
        part->_isPart = true;
        State** place = &_parts;
        while (*place && (*place)->_start <= start) place = &(*place)->_next;
        part->_next = *place;
        *place = part.release();
    }
    void wait(double seconds) { _timing.seconds += std::max(seconds, 0.0); }
    double length() const { return _timing.seconds; }

private:
    void apply(float) override {}
    void applyTime(double seconds) override {
        for (State* part = _parts; part && !_over; part = part->_next) {
            if (part->_over || seconds < part->_start - slack) continue;
            part->_over = !part->_owner.going() || part->moveTo(std::max(seconds - part->_start, 0.0));
        }
    }
    void beginRound() override {
        for (State* part = _parts; part; part = part->_next) {
            part->_round = 0;
            part->_over = !part->_life.going();
            part->beginRound();
        }
    }
    State* _parts = nullptr;
};

MotionSequence::MotionSequence(LivingObject& owner, int rounds)
    : Motion(startMotion(new SequenceState(lifeOf(owner), rounds))) {}

MotionSequence& MotionSequence::at(double start, Motion motion) {
    if (!running() || !motion.running()) return *this;
    auto part = Motions::current().take(motion._state);
    if (part) static_cast<SequenceState*>(_state)->add(std::move(part), start);
    _lastStart = start;
    return *this;
}

MotionSequence& MotionSequence::pause(double seconds) {
    if (running()) static_cast<SequenceState*>(_state)->wait(seconds);
    return *this;
}

double MotionSequence::length() const { return running() ? static_cast<SequenceState*>(_state)->length() : 0; }

void MotionSequence::addCall(double start, const Callback<>& call) {
    struct Nothing final : State {
        using State::State;
        void apply(float) override {}
    };
    if (!running()) return;
    auto moment = std::make_unique<Nothing>(_state->_owner, Timing{.seconds = 0});
    moment->_then = call;
    static_cast<SequenceState*>(_state)->add(std::move(moment), start);
}
