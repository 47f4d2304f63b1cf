#pragma once
#include "abilities/api/IAbilityService.h"
#include "abilities/displays/VisualisationHandlers.h"

class AbilityVisualiser;

// Displays one ability that has triggered, step by step through the campaign's handlers. However the display ends, the
// result is resolved by then.
class AbilityShow : public LivingObject {
public:
    AbilityShow(const TriggerResult& triggered, const CancelToken& token, AbilityVisualiser& visualiser);
    ~AbilityShow() override { end(); }

    Task<> Play();
    void Resolve();                                // resolves the result now; the display goes on
    void CutShort();                               // resolves the result, and ends the display with the next frame
    bool HasMoment() const { return _hasMoment; }  // whether this show has the activation popup, or waits for it
    bool HasStarted() const { return _hasStarted; }
    std::exception_ptr Error() const { return _error; }  // the first error of the display or of the effect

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
