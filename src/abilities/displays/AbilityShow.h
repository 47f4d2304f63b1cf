#pragma once
#include "abilities/api/IAbilityService.h"
#include "abilities/displays/VisualisationHandlers.h"

class AbilityVisualiser;

// Plays the presentation of one triggered ability, using the campaign's handlers. Resolves the result no later than the
// end of the presentation.
class AbilityShow : public LivingObject {
public:
    AbilityShow(const TriggerResult& triggered, const CancelToken& token, AbilityVisualiser& visualiser);
    ~AbilityShow() override { end(); }

    Task<> Play();
    void Resolve();   // resolves the result now; the presentation continues
    void CutShort();  // resolves the result now, and ends the presentation in the next frame
    // Returns whether this show has reserved the activation popup, or is waiting for it.
    bool HasMoment() const { return _hasMoment; }
    bool HasStarted() const { return _hasStarted; }
    // Returns the first exception from the presentation or the ability's effect, or null.
    std::exception_ptr Error() const { return _error; }

private:
    Task<> Show(DisplayedAbility display);
    Task<bool> WaitForMoment();
    Task<> Announce();
    Task<> Perform(IVisualisationResolverHandler* handler, DisplayedAbility display, bool canResolve);
    void PrepareFlyout(const DisplayedAbility& display);
    void ShowFlyout(const IVisualisationFlyoutHandler& handler, const DisplayedAbility& display) const;
    template <class F>
    void Try(F step);

    const TriggerResult _triggered;
    const CancelToken _token;
    AbilityVisualiser& _visualiser;
    bool _hasStarted = false, _hasMoment = false, _isCutShort = false;
    std::exception_ptr _error = nullptr;
};
