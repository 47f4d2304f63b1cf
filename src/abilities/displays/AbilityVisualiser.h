#pragma once
#include <map>

#include "abilities/api/IAbilityService.h"
#include "abilities/displays/VisualisationHandlers.h"

class AbilityShow;
class GlobalElementRegister;

// The campaign's handlers for each step of a display, those with the highest priority first. The scope owns them.
struct DisplayHandlers {
    std::vector<IVisualisationFlyoutHandler*> Flyouts;
    std::vector<IVisualisationActivationHandler*> Activations;
    std::vector<IVisualisationAnimationHandler*> Animations;
    std::vector<IVisualisationPfxHandler*> Particles;
    std::vector<IVisualisationHapticsHandler*> Haptics;
};

// Runs the displays of abilities, lets their popups wait for one another, and limits how often popups and casts are
// shown. Saving waits meanwhile; before a save that cannot wait, all abilities under way take effect.
class AbilityVisualiser : public LivingObject, public IAbilityVisualiser, public Startable {
public:
    AbilityVisualiser();
    void Start() override;

    Task<> AssumeResponsibilityForResultAsync(TriggerResult triggered, Callback<> onComplete = {},
                                              CancelToken token = {}) override;
    // Resolves the results of all displays at once. The displays end with the next frame.
    void CutAllShort();

    // These functions are for AbilityShow.
    const DisplayHandlers& Handlers() const { return _handlers; }
    Scope& LevelScope() { return *_scope; }
    const BaseAbility* AbilityToShow(ElementId abilityId) const;  // null when the ability is unknown or the level ends
    float DelayOf(const BaseAbility& ability) const;
    bool CanShowActivation(const DisplayedAbility& display) const;
    bool CanShowAnimation(const DisplayedAbility& display) const;
    void OnActivationShown(const BaseAbility& ability);
    void OnAnimationShown(const BaseAbility& ability);
    bool IsNext(const AbilityShow& show) const;  // whether the popup is free for this show

private:
    void ResolveBeforeTheEnd();
    void ResolveAll();
    Task<> Visualise(std::shared_ptr<AbilityShow> show, TriggerResult triggered, Callback<> onComplete);

    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
    const CampaignAbilityVisualiserSettings& _settings;
    DisplayHandlers _handlers;
    // When the animation and the popup of each ability were shown last, in real seconds.
    std::map<ElementId, double> _lastAnimationTime, _lastActivationTime;
    std::vector<std::shared_ptr<AbilityShow>> _underWay;
    bool _isLevelEnding = false;  // no more displays begin, and new results are resolved at once
};
