#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/IAPSaveData.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "engine/base/log.h"
#include "localisation/LocManager.h"
#include "shop/adfree/RemoveAdsPopupScheduler.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/purchases/IAPService.h"
#include "shop/staged/StagedOfferService.h"
#include "shop/ui/adfree/RemoveAdsPurchaseView.h"
#include "shop/ui/cards/ProductCards.h"
#include "ui/panels/OpenedBy.h"
#include "ui/panels/UIPanelService.h"

namespace {
// Sells ad removal. A discounted staged offer takes priority over the requested offer. If there is neither, the popup
// shows the full-price product.
class RemoveAdsPurchasePopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowRemoveAdsPopupEvent& request);
    void UI_BuyIAP() { run(Buy()); }
    void UI_Leave() override;
    void UI_InfoButtonClicked() { PanelService().Show(TollmarkPanelIds::POPUP_IAP_INFO); }

protected:
    void OnEnable() override { _confirmationPopup->setActive(false); }
    void Update() override;
    void OnSeen() override;
    void OnHideCalled() override;

    Ref<RemoveAdsPurchaseView> _nonConsumableView, _subscriptionView, _resubscribeView;
    Ref<SceneObject> _confirmationPopup;  // asks for confirmation before a one-time offer is dismissed
    std::vector<BoolStateToggleMapping> _variantDisplayToggleMapping;  // chosen by the setting UseAlternateUI

private:
    // The product to show, and the product whose price is crossed out next to it.
    struct Choice {
        RemoveAdsOfferDetails OfferDetails;
        const IAPData* Baseline = nullptr;
        const IAPStagedOffer* Staged = nullptr;  // the staged offer that the product belongs to, or null
    };
    Task<> Display(UIShowRemoveAdsPopupEvent request);
    Choice Choose(const UIShowRemoveAdsPopupEvent& request);
    Choice NamedOffer(std::string_view offerId) const;
    Choice StagedOffer(const IAPStagedOffer& offer, const IProductOfferStage& stage) const;
    RemoveAdsPurchaseView& ViewFor(const IAPData& product) const;
    Task<> Buy();
    const IAPSettings& Settings() const { return _configService->GetGlobalConfig<IAPSettings>(); }

    Inject<ConfigService> _configService;
    Inject<IAPService> _iapService;
    Inject<RemoveAdsPopupScheduler> _popupScheduler;
    Inject<StagedOfferService> _stagedOfferService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
    InjectFromLevel<SystemUnlockingService> _unlocks;
    UIShowRemoveAdsPopupEvent _triggerEvent;
    RemoveAdsOfferDetails _shownOffer;
    const IAPStagedOffer* _stagedOffer = nullptr;
    Task<> _displayOperation;
};

// Changes the game state before choosing the offer. Choosing may start a new stage, which would otherwise open this
// popup again.
void RemoveAdsPurchasePopup::OnShowPopup(const UIShowRemoveAdsPopupEvent& request) {
    if (!_unlocks || !_unlocks->CheckIsUnlocked(SystemUnlockingTypes::RemoveAdsStoreIAP)) return;
    if (!IsShown()) HoldGameState(GameStateTypes::RemoveAdsPopup);
    _displayOperation = Display(request);
}

Task<> RemoveAdsPurchasePopup::Display(UIShowRemoveAdsPopupEvent request) {
    Choice choice = Choose(request);
    RemoveAdsOfferDetails& offer = choice.OfferDetails;
    if (!offer.Product) {
        if (!IsShown()) ReturnGameState();
        co_return;
    }
    _triggerEvent = request;
    _shownOffer = offer;
    _stagedOffer = choice.Staged;
    SetActiveToggle(_variantDisplayToggleMapping, Settings().UseAlternateUI, true);
    RemoveAdsPurchaseView& shown = ViewFor(*offer.Product);
    for (const auto& view : {_nonConsumableView, _subscriptionView, _resubscribeView})
        view->object().setActive(view.get() == &shown);
    shown.ShowOffer(offer);
    if (!IsShown()) ShowPopup();
    if (!choice.Baseline) co_return;
    co_await _iapService->WaitForStore();  // if the store is slow, the open popup gets its discount later
    const auto basePrice = co_await _iapService->GetIAPPrice(choice.Baseline->ProductId());
    offer.Discount.Share = Discount::ShareOf(co_await _iapService->GetIAPPrice(offer.Product->ProductId()), basePrice);
    offer.Discount.BasePrice = co_await _iapService->GetIAPPriceString(choice.Baseline->ProductId());
    shown.ShowOffer(offer);
}

RemoveAdsPurchasePopup::Choice RemoveAdsPurchasePopup::Choose(const UIShowRemoveAdsPopupEvent& request) {
    if (const auto& offer = _configService->GetGlobalConfig<StagedOfferSettings>().RemoveAdsOffer) {
        const auto active = _stagedOfferService->TryGetActiveStage(*offer);
        const IProductOfferStage* stage = active ? active->AsProductStage() : nullptr;
        // An active discount has priority over the requested offer.
        if (stage && (request.IsGeneric() || _stagedOfferService->TryGetDiscounted(*offer, *stage))) {
            if (Choice choice = StagedOffer(*offer, *stage); choice.OfferDetails.Product) return choice;
        }
    }
    return NamedOffer(request.IsGeneric() ? Settings().PurchasableRemoveAdsProduct().name() : request.OfferId);
}

RemoveAdsPurchasePopup::Choice RemoveAdsPurchasePopup::NamedOffer(std::string_view offerId) const {
    const auto& offers = Settings().AllAdFreeIAPToShow;
    const auto found = std::ranges::find_if(offers, [&](const auto& each) { return each.OfferData.name() == offerId; });
    if (found == offers.end()) {
        logError("[RemoveAdsPurchasePopup] Failed to find the offer of '{}' for display", offerId);
        return {};
    }
    const IAPData *product = found->OfferData.get(), *standard = Settings().PurchasableRemoveAdsProduct().get();
    return {{.Product = product, .OneTimeOffer = found->IsOneTimeOffer}, product == standard ? nullptr : standard};
}

RemoveAdsPurchasePopup::Choice RemoveAdsPurchasePopup::StagedOffer(const IAPStagedOffer& offer,
                                                                   const IProductOfferStage& stage) const {
    const IAPData* product = _stagedOfferService->TryGetActiveStageProduct(offer);
    if (!product) {
        logError(
            "[RemoveAdsPurchasePopup] Trying to show the IAPStagedOffer '{}', but unable to find the product to be "
            "shown",
            offer.ToString());
        return {};
    }
    const auto since = _stagedOfferService->TryGetDiscounted(offer, stage);
    if (!since) return {{.Product = offer.BaselineProduct.get()}, nullptr, &offer};
    return {{.Product = product, .Discount = {.Expiration = *since + stage.NotificationPeriod()}},
            offer.BaselineProduct.get(),
            &offer};
}

RemoveAdsPurchaseView& RemoveAdsPurchasePopup::ViewFor(const IAPData& product) const {
    if (Settings().PurchasableRemoveAdsType != RemoveAdsIAPType::Subscription) return *_nonConsumableView;
    const int bought = _playerDataService->Section<IAPSaveData>()->PurchasedAdFreeSubMask;
    const auto index = Settings().AdFreeIndexOf(product.name());
    return index && (bought >> *index & 1) ? *_resubscribeView : *_subscriptionView;
}

// Picks a new offer once the discount has expired.
void RemoveAdsPurchasePopup::Update() {
    const std::optional<DateTime> end = _shownOffer.Discount.Expiration;
    if (!end || _timeService->Now() < *end) return;
    _shownOffer = {};
    _displayOperation = Display(_triggerEvent);
}

void RemoveAdsPurchasePopup::OnHideCalled() {
    _shownOffer = {};
    _triggerEvent = {};
    _displayOperation = {};
}

void RemoveAdsPurchasePopup::OnSeen() {
    if (_triggerEvent.IsManual) return;
    if (_stagedOffer && _shownOffer.Discount.Expiration)
        _stagedOfferService->FlagDiscountAsSeen(*_stagedOffer);
    else if (_stagedOffer)
        _stagedOfferService->FlagNonDiscountAsSeen(*_stagedOffer);
    _popupScheduler->NoteSeen(_stagedOffer ? "" : _triggerEvent.OfferId);
}

// Asks for confirmation before dismissing a one-time offer.
void RemoveAdsPurchasePopup::UI_Leave() {
    const bool isAsking = _confirmationPopup->active();
    if (isAsking || _shownOffer.OneTimeOffer) return _confirmationPopup->setActive(!isAsking);
    UI_ClosePopup_Cancel();
}

Task<> RemoveAdsPurchasePopup::Buy() {
    const IAPData* product = _shownOffer.Product;
    if (!product) co_return logError("[RemoveAdsPurchasePopup] Unable to process purchase, no product is set");
    const PurchaseContext context{
        .sourcePosition = object().position(),
        .productParameters = {.sku = product->ProductId(),
                              .name = LocManager::GetTextViaLocHashID(product->DisplayName, LocLanguages::English),
                              .category = "",
                              .source = SHOP_PURCHASE_SOURCE},
        .forceMainGame = true,
        .OnPurchaseSuccessFul = callback(&RemoveAdsPurchasePopup::UI_ClosePopup_Cancel)};
    // Usually the player has cancelled, so this is only a warning.
    if (!co_await _iapService->PurchaseItem(*product, context))
        logWarning("[RemoveAdsPurchasePopup] Failed to purchase '{}'", product->name());
}
}  // namespace

CONTENT(RemoveAdsPurchasePopup, BASE(UIPanel_Popup), _nonConsumableView, _subscriptionView, _resubscribeView,
        _confirmationPopup, _variantDisplayToggleMapping, ACTION(UI_BuyIAP), ACTION(UI_InfoButtonClicked))
OPENED_BY(RemoveAdsPurchasePopup, POPUP_REMOVE_ADS, UIShowRemoveAdsPopupEvent)
