#include "engine/animation/animator.h"

#include "engine/animation/state_machine_runner.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "engine/world/model_view.h"

CONTENT(Animator, "states", _states, speed)

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::end() {
    if (_runner) _runner->end();
    Component::end();
}

void Animator::Awake() {
    setStates(_states);
    // If the model is still loading, it takes on the current pose once it has loaded.
    if (auto* model = object().getBelow<ModelView>()) on(model->onLoaded, &Animator::show);
}

void Animator::show() {
    if (_runner) _runner->show();
}

void Animator::setStates(const Asset<StateMachine>& states) {
    _states = states;
    _isReplaced = _uses > 0;
    if (_isReplaced) return;
    _runner.reset();
    const StateMachine* machine = _states.get();
    if (!machine) return;
    _runner = std::make_unique<StateMachineRunner>(*this, *machine, callback(&Animator::show));
    for (const Value& value : _early) _runner->set(value.parameter, value.value);
    _early.clear();
    if (running()) show();
    wake();
}

template <class Use>
void Animator::use(Use use) {
    if (!_runner) return;
    {
        const ScopedFlag used(_uses);
        use(*_runner);
    }
    if (_isReplaced && !_uses && !ended()) setStates(_states);
}

void Animator::wake() {
    if (!_isAsleep || !_runner || _runner->isAsleep()) return;
    _isAsleep = false;
    if (running()) on(Game::current().phase(Phase::Animate), &Animator::animate);
}

const StateMachine* Animator::states() const { return _runner ? &_runner->machine() : nullptr; }

void Animator::set(NameHash parameter, float value) {
    if (_runner) {
        _runner->set(parameter, value);
        return wake();
    }
    std::erase_if(_early, [&](const Value& each) { return each.parameter == parameter; });
    _early.push_back({parameter, value});
}

void Animator::play(NameHash state, float from, int layer) {
    use([&](StateMachineRunner& runner) { runner.play(layer, state, from); });
    wake();
}

Animator::State Animator::state(int layer) const { return _runner ? _runner->state(layer) : State(); }

void Animator::OnEnable() {
    _isAsleep = false;
    on(Game::current().phase(Phase::Animate), &Animator::animate);
    show();  // now, because this frame's Animate phase may already be over
}

void Animator::OnDisable() {
    off(Game::current().phase(Phase::Animate), &Animator::animate);
    if (_runner && !object().activeInHierarchy()) _runner->reset();
}

void Animator::animate() {
    use([this](StateMachineRunner& runner) {
        try {
            runner.advance(Game::current().frameTime() * speed);
        } catch (const std::exception& error) {
            logException(error, object().path());
        }
    });
    if (!_runner || !_runner->isAsleep()) return;
    _isAsleep = true;
    off(Game::current().phase(Phase::Animate), &Animator::animate);
}
