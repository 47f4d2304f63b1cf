#pragma once
#include <map>

#include "abilities/api/IAbilityService.h"
#include "abilities/displays/VisualisationHandlers.h"

class GlobalElementRegister;

// Shows what an ability does, step by step through the campaign's handlers, and sees to it that its result is resolved
// once, whatever happens on the way. Saving waits meanwhile; a save that cannot wait gets the effect at once.
class AbilityVisualiser : public Living, public IAbilityVisualiser, public Startable {
public:
    AbilityVisualiser();
    void Start() override;

    Task<> AssumeResponsibilityForResultAsync(TriggerResult triggered, Callback<> onComplete = {},
                                              CancelToken token = {}) override;
    // Resolves every result under way now. Their displays end with the next frame.
    void CutAllShort();

private:
    struct Visualisation;

    void ResolveBeforeTheEnd();
    void ResolveAll();
    Task<> Visualise(std::shared_ptr<Visualisation> visualisation);
    Task<> Show(Visualisation* visualisation);
    Task<bool> WaitForMoment(Visualisation* visualisation);
    Task<> Play(IVisualisationResolverHandler* handler, AbilityDisplay display, bool canResolve);
    void Finish(Visualisation& visualisation);
    void PrepareFlyout(const AbilityDisplay& display);
    void ShowFlyout(const IVisualisationFlyoutHandler& handler, const AbilityDisplay& display) const;
    bool CanShowActivation(const AbilityDisplay& display) const;
    bool CanShowAnimation(const AbilityDisplay& display) const;

    Inject<Scope> _scope;
    Inject<GlobalElementRegister> _elements;
    const CampaignAbilityVisualiserSettings& _settings;
    std::vector<IVisualisationFlyoutHandler*> _flyouts;  // the scope's; the highest first
    std::vector<IVisualisationAnimationHandler*> _animations;
    std::vector<IVisualisationActivationHandler*> _activations;
    std::vector<IVisualisationPfxHandler*> _particles;
    std::vector<IVisualisationHapticsHandler*> _haptics;
    std::map<ElementId, double> _lastAnimationTime, _lastActivationTime;  // of each ability, in real seconds
    std::vector<std::shared_ptr<Visualisation>> _underWay;
    bool _isLevelEnding = false;  // nothing more is shown, so what triggers now resolves at once
};
