#pragma once
#include "abilities/api/IAbilityService.h"
#include "abilities/displays/VisualisationHandlers.h"

class AbilityVisualiser;

// The display of one ability that has triggered, step by step through the campaign's handlers. However the display
// ends, the result is resolved by then.
class AbilityShow : public Living {
public:
    AbilityShow(const TriggerResult& triggered, const CancelToken& token, AbilityVisualiser& visualiser);
    ~AbilityShow() override { end(); }

    Task<> Play();
    void Resolve();                                // now; the display goes on
    void CutShort();                               // resolves, and ends the display with the next frame
    bool HasMoment() const { return _hasMoment; }  // the popup shows its Wumble, or will
    bool HasStarted() const { return _hasStarted; }
    std::exception_ptr Error() const { return _error; }  // the first one

private:
    Task<> Show(AbilityDisplay display);
    Task<bool> WaitForMoment();
    Task<> Announce();
    Task<> Perform(IVisualisationResolverHandler* handler, AbilityDisplay display, bool canResolve);
    void PrepareFlyout(const AbilityDisplay& display);
    void ShowFlyout(const IVisualisationFlyoutHandler& handler, const AbilityDisplay& display) const;
    template <class F>
    void Try(F step);

    const TriggerResult _triggered;
    const CancelToken _token;
    AbilityVisualiser& _visualiser;
    bool _hasStarted = false, _hasMoment = false, _isCutShort = false;
    std::exception_ptr _error = nullptr;
};
