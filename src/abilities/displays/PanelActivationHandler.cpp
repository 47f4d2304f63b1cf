#include "abilities/api/AbilityMessages.h"
#include "abilities/displays/VisualisationHandlers.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/config/GlobalElementRegister.h"

namespace {
// Shows the ability activation popup, and waits for it to close, up to a time limit.
class PanelActivationHandler : public IVisualisationActivationHandler {
public:
    PriorityRanking Priority() const override { return PriorityRanking::Low; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return _elements->TryGetElement<MetaWumbleData>(display.HolderId);
    }
    Task<> DisplaySequenceAsync(DisplayedAbility display) override {
        constexpr double longestWait = 15;
        Cancellation request;  // cancelled when the popup closes; destroying it closes the popup
        publishOrThrow(UIShowAbilityActivationPopupEvent{
            display.HolderId, display.Ability->Id, {lifeOf(request), [&request] { request.cancel(); }}, request});
        WaitForSeconds limit(longestWait);
        co_await until([&] { return request.ended() || limit.over(); });
    }

private:
    Inject<GlobalElementRegister> _elements;
};
}  // namespace

CONTENT(PanelActivationHandler)
