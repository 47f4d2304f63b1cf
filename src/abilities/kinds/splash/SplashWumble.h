#pragma once
#include "abilities/kinds/splash/Splash.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "presentation/visuals/HeldVisuals.h"

class IVisualisedCharacter;

enum class AbilityVisState {
    None,
    Waiting,   // on its obstacle
    Hiding,    // in its puddle
    Presence,  // among the others, as no target is left
};

// What is seen of one holder of Splash.
class SplashWumble : public Living {
public:
    SplashWumble(ElementId holderId, const SplashSequenceSettings& settings, Scope& scope)
        : _holderId(holderId), _settings(settings), _scope(scope) {}
    ~SplashWumble() override { end(); }

    AbilityVisState State() const { return _state; }
    void Show(AbilityVisState state, GridVector cell);
    bool TryDive(const Callback<>& onComplete);  // false unless it is seen waiting

private:
    void Wait();
    Task<> Dive(Callback<> onComplete);
    void JoinTheOthers() const;
    const IVisualisedCharacter* Character() const;

    const ElementId _holderId;
    const SplashSequenceSettings& _settings;
    Scope& _scope;
    AbilityVisState _state = AbilityVisState::None;
    GridVector _cell;
    HeldVisuals _model;
    PooledInstance _waitingEffect;
    Task<> _doing;
};
