#include "account/PageSettings.h"
#include "core/util/OpenURL.h"
#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "engine/platform/events.h"
#include "engine/scene/prefab.h"
#include "engine/storage/query.h"
#include "localisation/LocManager.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/api/OfferMessages.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/SubscriptionService.h"
#include "ui/panels/UIPanel.h"

namespace {
// Shows the status of the player's ad-free purchase. If it is a subscription, a button opens its page in the store.
// Closes immediately if there is no such purchase.
class SubscriptionSettingsPopup : public UIPanel_Popup {
public:
    void UI_OpenPlatformSubscriptions();

protected:
    void OnInit() override;
    void OnShowCalled() override { RefreshSubscriptionData(); }

    Ref<UILocLabelTextMesh> _expirationDisplay, _statusDisplay, _managementTextDisplay;
    Ref<Button> _externalManagementButton;
    Ref<SceneObject> _activeLook, _cancelledLook;
    LocID _subscribedText, _freeTrialText, _cancelledText, _enableText, _disabledText;
    LocID _subscriptionRenewText, _subscriptionEndText, _nonConsumableRenewText;

private:
    void RefreshSubscriptionData();
    void UpdateSubscriptionDisplay(const IAPData& owned);
    LocID StatusOf(SubscriptionState state) const;

    Asset<PageSettings> _pages{PageSettings::Address};
    Inject<SubscriptionService> _subscriptions;
};

void SubscriptionSettingsPopup::OnInit() {
    on([this](const SubscriptionUpdatedEvent&) { RefreshSubscriptionData(); });
    on([this](const ProgramFocused& program) {
        if (program.focused) RefreshSubscriptionData();
    });
}

void SubscriptionSettingsPopup::RefreshSubscriptionData() {
    if (!IsShown()) return;
    if (const IAPData* owned = _subscriptions->HasPurchasedAdFreeIAP())
        UpdateSubscriptionDisplay(*owned);
    else
        UI_ClosePopup_Confirm();
}

LocID SubscriptionSettingsPopup::StatusOf(SubscriptionState state) const {
    switch (state) {
        case SubscriptionState::Subscribed:
        case SubscriptionState::IntroductoryPeriod: return _subscribedText;
        case SubscriptionState::Cancelled: return _cancelledText;
        case SubscriptionState::FreeTrial: return _freeTrialText;
        default: return {};
    }
}

void SubscriptionSettingsPopup::UpdateSubscriptionDisplay(const IAPData& owned) {
    const bool isSubscription = owned.Is(ProductType::Subscription);
    const SubscriptionInformation information = _subscriptions->GetSubscriptionInformation(owned);
    const bool isCancelled = information.State == SubscriptionState::Cancelled;
    const DateTime end = information.PeriodEnd;
    _statusDisplay->Set(isSubscription ? StatusOf(information.State) : _subscribedText);
    _managementTextDisplay->Set(isCancelled ? _enableText : _disabledText);
    _expirationDisplay->Set(
        {!isSubscription ? _nonConsumableRenewText
         : isCancelled   ? _subscriptionEndText
                         : _subscriptionRenewText,
         {LocManager::GetTextViaLocHashID(
             {LocID("Settings_Date"),
              {format("{:02}", end.Day()), format("{:02}", end.Month()), std::to_string(end.Year())}})}});
    _activeLook->setActive(!isCancelled);
    _cancelledLook->setActive(isCancelled);
    _externalManagementButton->setInteractable(isSubscription);
}

void SubscriptionSettingsPopup::UI_OpenPlatformSubscriptions() {
    const IAPData* owned = _subscriptions->HasPurchasedAdFreeIAP();
    if (!owned || _pages->Subscriptions.empty())
        return logError("[SettingsPopup] Failed to find a URL that can be opened");
    OpenURL(format("{}?sku={}&package={}", _pages->Subscriptions, urlEncode(owned->ProductId()),
                   urlEncode(_pages->ApplicationId)));
}
}  // namespace

CONTENT(SubscriptionSettingsPopup, BASE(UIPanel_Popup), _expirationDisplay, _statusDisplay, _managementTextDisplay,
        _externalManagementButton, _activeLook, _cancelledLook, _subscribedText, _freeTrialText, _cancelledText,
        _enableText, _disabledText, _subscriptionRenewText, _subscriptionEndText, _nonConsumableRenewText,
        ACTION(UI_OpenPlatformSubscriptions))
