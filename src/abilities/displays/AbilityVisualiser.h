#pragma once
#include <map>

#include "abilities/api/IAbilityService.h"
#include "abilities/displays/VisualisationHandlers.h"

class AbilityShow;
class GlobalElementRegister;

// The campaign's handlers for each part of a presentation, in descending order of priority. The scope owns them.
struct DisplayHandlers {
    std::vector<IVisualisationFlyoutHandler*> Flyouts;
    std::vector<IVisualisationActivationHandler*> Activations;
    std::vector<IVisualisationAnimationHandler*> Animations;
    std::vector<IVisualisationPfxHandler*> Particles;
    std::vector<IVisualisationHapticsHandler*> Haptics;
};

// Plays the presentations of abilities. Shows their activation popups one at a time, and applies the cooldowns of
// popups and cast animations. Normal saves wait until all presentations have ended. Before a forced save, all pending
// results are resolved.
class AbilityVisualiser : public LivingObject, public IAbilityVisualiser, public Startable {
public:
    AbilityVisualiser();
    void Start() override;

    Task<> AssumeResponsibilityForResultAsync(TriggerResult triggered, Callback<> onComplete = {},
                                              CancelToken token = {}) override;
    // Resolves all pending results now, and ends their presentations in the next frame.
    void CutAllShort();

    // These functions are only for AbilityShow.

    const DisplayHandlers& Handlers() const { return _handlers; }
    Scope& LevelScope() { return *_scope; }
    // Returns null if the ability is unknown or the level is ending.
    const BaseAbility* AbilityToShow(ElementId abilityId) const;
    float DelayOf(const BaseAbility& ability) const;
    bool CanShowActivation(const DisplayedAbility& display) const;
    bool CanShowAnimation(const DisplayedAbility& display) const;
    void OnActivationShown(const BaseAbility& ability);
    void OnAnimationShown(const BaseAbility& ability);
    bool IsNext(const AbilityShow& show) const;  // whether `show` is first in line for the popup

private:
    void ResolveBeforeTheEnd();
    void ResolveAll();
    Task<> Visualise(std::shared_ptr<AbilityShow> show, TriggerResult triggered, Callback<> onComplete);

    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
    const CampaignAbilityVisualiserSettings& _settings;
    DisplayHandlers _handlers;
    // When each ability's animation and popup were last shown, in real-time seconds.
    std::map<ElementId, double> _lastAnimationTime, _lastActivationTime;
    std::vector<std::shared_ptr<AbilityShow>> _underWay;
    bool _isLevelEnding = false;  // if true, no new presentations start, and new results are resolved immediately
};
