#pragma once
#include "abilities/displays/AnimationSignalListener.h"
#include "abilities/displays/DisplaySettings.h"

class AnimatorTriggerController;
class GlobalElementRegister;
class IVisualisedCharacter;

// Makes a Wumble appear in the level, and removes it afterwards. Derived classes implement what it does in between.
class CastAnimationHandler : public IVisualisationAnimationHandler {
public:
    bool CanProcessAbility(const DisplayedAbility& display) const override;
    Task<> DisplaySequenceAsync(DisplayedAbility display, bool canResolve) final;

protected:
    struct Caster {
        AnimatorTriggerController& Animator;
        AnimationSignalListener& Signals;
    };
    virtual const CastSettings& Settings() const = 0;
    virtual Task<> Perform(Caster caster, DisplayedAbility display, bool canResolve) = 0;
    void Cast(const Caster& caster) const;

private:
    const IVisualisedCharacter* CharacterOf(const DisplayedAbility& display) const;
    Vec3 PlaceOf(const DisplayedAbility& display) const;
    Task<> Appear(Vec3 place);

    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
};
