#include "engine/animation/animator.h"

#include "engine/animation/state_player.h"
#include "engine/base/log.h"
#include "engine/base/marking.h"
#include "engine/world/model_view.h"

CONTENT(Animator, "states", _states, speed)

Animator::Animator() = default;
Animator::~Animator() = default;

void Animator::end() {
    if (_player) _player->end();
    Component::end();
}

void Animator::Awake() {
    setStates(_states);
    // A model that is loaded later takes the animator's present pose at once.
    if (auto* model = object().getBelow<ModelView>()) on(model->onLoaded, &Animator::show);
}

void Animator::show() {
    if (_player) _player->show();
}

void Animator::setStates(const Asset<StateMachine>& states) {
    _states = states;
    _isReplaced = _uses > 0;
    if (_isReplaced) return;
    _player.reset();
    const StateMachine* machine = _states.get();
    if (!machine) return;
    _player = std::make_unique<StatePlayer>(*this, *machine, callback(&Animator::show));
    for (const Value& value : _early) _player->set(value.parameter, value.value);
    _early.clear();
    if (running()) show();
    wake();
}

template <class Use>
void Animator::use(Use use) {
    if (!_player) return;
    {
        const Marking used(_uses);
        use(*_player);
    }
    if (_isReplaced && !_uses && !ended()) setStates(_states);
}

void Animator::wake() {
    if (!_isAsleep || !_player || _player->isAsleep()) return;
    _isAsleep = false;
    if (running()) on(Game::current().phase(Phase::Animate), &Animator::animate);
}

const StateMachine* Animator::states() const { return _player ? &_player->machine() : nullptr; }

void Animator::set(NameHash parameter, float value) {
    if (_player) {
        _player->set(parameter, value);
        return wake();
    }
    std::erase_if(_early, [&](const Value& each) { return each.parameter == parameter; });
    _early.push_back({parameter, value});
}

void Animator::play(NameHash state, float from, int layer) {
    use([&](StatePlayer& player) { player.play(layer, state, from); });
    wake();
}

Animator::State Animator::state(int layer) const { return _player ? _player->state(layer) : State(); }

void Animator::OnEnable() {
    _isAsleep = false;
    on(Game::current().phase(Phase::Animate), &Animator::animate);
    show();  // at once, as this frame's Animate phase may be over
}

void Animator::OnDisable() {
    off(Game::current().phase(Phase::Animate), &Animator::animate);
    if (_player && !object().activeInHierarchy()) _player->reset();
}

void Animator::animate() {
    use([this](StatePlayer& player) {
        try {
            player.advance(Game::current().frameTime() * speed);
        } catch (const std::exception& error) {
            logException(error, object().path());
        }
    });
    if (!_player || !_player->isAsleep()) return;
    _isAsleep = true;
    off(Game::current().phase(Phase::Animate), &Animator::animate);
}
