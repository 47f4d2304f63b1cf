#include "abilities/api/AbilityMessages.h"
#include "abilities/displays/VisualisationHandlers.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/config/GlobalElementRegister.h"

namespace {
// Shows the popup with the Wumble that sets its ability off, and waits until the popup closes.
class PanelActivationHandler : public IVisualisationActivationHandler {
public:
    PriorityRanking Priority() const override { return PriorityRanking::Low; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return _elements->TryGetElement<MetaWumbleData>(display.HolderId);
    }
    Task<> DisplaySequenceAsync(DisplayedAbility display) override {
        constexpr double longestWait = 15;
        Cancellation request;  // ends with the popup; if this display ends first, the popup closes with it
        publish(UIShowAbilityActivationPopupEvent{
            display.HolderId, display.Ability->Id, {lifeOf(request), [&request] { request.cancel(); }}, request});
        WaitForSeconds limit(longestWait);
        co_await until([&] { return request.ended() || limit.over(); });
    }

private:
    Inject<GlobalElementRegister> _elements;
};
}  // namespace

CONTENT(PanelActivationHandler)
