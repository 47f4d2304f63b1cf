#pragma once
#include "abilities/displays/AnimatorSignals.h"
#include "abilities/displays/DisplaySettings.h"

class AnimatorTriggerController;
class GlobalElementRegister;
class IVisualisedCharacter;

// Lets a Wumble appear in the level, and vanish again. Derived classes say what it does in between.
class CastHandler : public IVisualisationAnimationHandler {
public:
    bool CanProcessAbility(const AbilityDisplay& display) const override;
    Task<> DisplaySequenceAsync(AbilityDisplay display, bool canResolve) final;

protected:
    struct Caster {
        AnimatorTriggerController& Animator;
        AnimatorSignals& Signals;
    };
    virtual const CastSettings& Settings() const = 0;
    virtual Task<> Perform(Caster caster, AbilityDisplay display, bool canResolve) = 0;
    void Cast(const Caster& caster) const;

private:
    const IVisualisedCharacter* CharacterOf(const AbilityDisplay& display) const;
    Vec3 PlaceOf(const AbilityDisplay& display) const;
    Task<> Appear(Vec3 place);

    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
};
