#pragma once
#include "abilities/kinds/splash/Splash.h"
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "presentation/visuals/PooledCharacterModel.h"

class IVisualisedCharacter;

enum class AbilityVisState {
    None,
    Waiting,   // the Wumble is on its obstacle
    Hiding,    // the Wumble is in its puddle
    Presence,  // no target is left, so the Wumble stands elsewhere in the level
};

// Shows a Wumble with the Splash ability, in one of the states above.
class SplashWumble : public LivingObject {
public:
    SplashWumble(ElementId holderId, const SplashSequenceSettings& settings, Scope& scope)
        : _holderId(holderId), _settings(settings), _scope(scope) {}
    ~SplashWumble() override { end(); }

    AbilityVisState State() const { return _state; }
    void Show(AbilityVisState state, GridVector cell);
    // Returns false if the Wumble cannot dive, for example because it is not waiting.
    bool TryDive(const Callback<>& onComplete);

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
    PooledCharacterModel _model;
    PooledInstance _waitingEffect;
    Task<> _doing;
};
