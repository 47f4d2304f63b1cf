#include <optional>

#include "core/config/ConfigService.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/IAPSettings.h"
#include "shop/purchases/SubscriptionService.h"
#include "shop/ui/adfree/AdFreePerks.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanel.h"

namespace {
// Shows a subscriber's due rewards, and pays them out.
class SubscriptionRewardsPopup : public UIPanel_Popup {
public:
    // If the popup is already open, updates its amount instead of queueing a second popup.
    std::optional<UIShowSubscriptionRewardsEvent> OnAsked(const UIShowSubscriptionRewardsEvent& message) {
        if (!IsShown()) return message;
        ShowAmount();
        return {};
    }

    void OnShowPopup(const UIShowSubscriptionRewardsEvent&) {
        if (!_subscriptions->PendingSubscriptionRewards()) return;  // the rewards have already been paid out
        ShowAmount();
        ShowPopup();
    }

    void UI_CollectRewards() {
        if (!IsShown()) return;
        _subscriptions->CollectPendingRewards();
        UI_ClosePopup_Cancel();
    }

protected:
    std::vector<Ref<UILocLabelTextMesh>> _amountTextDisplays;

private:
    void ShowAmount() {
        const int amount = SubscriptionPayout(_configService->GetGlobalConfig<IAPSettings>(),
                                              _subscriptions->PendingSubscriptionRewards());
        for (const auto& label : _amountTextDisplays) label->SetSubstituteStrings({std::to_string(amount)});
    }

    Inject<ConfigService> _configService;
    Inject<SubscriptionService> _subscriptions;
};
}  // namespace

CONTENT(SubscriptionRewardsPopup, BASE(UIPanel_Popup), _amountTextDisplays, ACTION(UI_CollectRewards))
OPENED_BY(SubscriptionRewardsPopup, POPUP_COLLECTED_SUBSCRIPTION_REWARDS, UIShowSubscriptionRewardsEvent)
