#pragma once
#include <map>

#include "abilities/api/IAbilityService.h"
#include "abilities/displays/VisualisationHandlers.h"

class AbilityShow;
class GlobalElementRegister;

// The campaign's handlers for each step of a display, the highest first. They belong to the scope.
struct DisplayHandlers {
    std::vector<IVisualisationFlyoutHandler*> Flyouts;
    std::vector<IVisualisationActivationHandler*> Activations;
    std::vector<IVisualisationAnimationHandler*> Animations;
    std::vector<IVisualisationPfxHandler*> Particles;
    std::vector<IVisualisationHapticsHandler*> Haptics;
};

// Keeps the displays of abilities under way, gives them their turns, and lets none come too often. Saving waits
// meanwhile; a save that cannot wait gets the effects at once.
class AbilityVisualiser : public Living, public IAbilityVisualiser, public Startable {
public:
    AbilityVisualiser();
    void Start() override;

    Task<> AssumeResponsibilityForResultAsync(TriggerResult triggered, Callback<> onComplete = {},
                                              CancelToken token = {}) override;
    // Resolves every result under way now. Their displays end with the next frame.
    void CutAllShort();

    // For the displays.
    const DisplayHandlers& Handlers() const { return _handlers; }
    Scope& LevelScope() { return *_scope; }
    const BaseAbility* AbilityToShow(ElementId abilityId) const;  // null when it is unknown, or the level ends
    float DelayOf(const BaseAbility& ability) const;
    bool CanShowActivation(const AbilityDisplay& display) const;
    bool CanShowAnimation(const AbilityDisplay& display) const;
    void OnActivationShown(const BaseAbility& ability);
    void OnAnimationShown(const BaseAbility& ability);
    bool IsNext(const AbilityShow& show) const;  // of those that wait for their moment

private:
    void ResolveBeforeTheEnd();
    void ResolveAll();
    Task<> Visualise(std::shared_ptr<AbilityShow> show, TriggerResult triggered, Callback<> onComplete);

    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
    const CampaignAbilityVisualiserSettings& _settings;
    DisplayHandlers _handlers;
    std::map<ElementId, double> _lastAnimationTime, _lastActivationTime;  // of each ability, in real seconds
    std::vector<std::shared_ptr<AbilityShow>> _underWay;
    bool _isLevelEnding = false;  // nothing more is shown, so what triggers now resolves at once
};
