#include "engine/base/format.h"
#include "engine/canvas/image.h"
#include "engine/scene/prefab.h"
#include "events/api/BattlePassMessages.h"
#include "events/api/EventsPanelIds.h"
#include "events/battlepass/BattlePassService.h"
#include "events/ui/battlepass/BasePremiumPassPopup.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/ui/StorePrice.h"
#include "ui/api/PopupMessages.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/CountdownLabel.h"

namespace {
// Sells the current season's premium pass, at a discount while the season's offer is active.
class BattlePassPremiumUpsellPopup : public BasePremiumPassPopup {
public:
    void OnShowPopup(const UIShowBattlePassPremiumUpsellPopupEvent& request);
    void UI_BuyPremium() {
        if (!_pass || !_pass->SellsPremium()) return Close(false);
        if (_product) Buy(*_product, callback(&BattlePassPremiumUpsellPopup::PremiumPurchased));
    }
    void UI_Leave() override { Close(false); }
    void UI_ShowInfo() { publish(UIShowInfoPopupEvent{.ShowBattlePassPremiumInfoGroup = true}); }

protected:
    void OnInit() override;
    void OnSeen() override {
        if (_pass) _pass->NoteOfferSeen();
    }
    void Fill() override;

    Ref<UILocLabelTextMesh> multiplierLabel, premiumRewardLabel;
    Ref<CountdownLabel> timerLabel, offerTimerLabel;
    Ref<StorePrice> buyLabel;
    Ref<Image> unlimitedTiersImage, bannerImage, heroImage;
    Ref<SceneObject> waitingGroup, discountTagContainer, discountTimerContainer;

private:
    void UpdateDiscountUI();
    Task<> ShowBothPrices();
    void PremiumPurchased();
    void Close(bool purchased);

    std::string _offerId;
    const IAPData* _product = nullptr;  // the product whose price is shown
    Task<> _asking;
};

void BattlePassPremiumUpsellPopup::OnInit() {
    BasePremiumPassPopup::OnInit();
    on(offerTimerLabel->OnEnded, &BattlePassPremiumUpsellPopup::UpdateDiscountUI);
    on([this](const BattlePassUpdatedEvent&) {
        if (IsShown() && _pass->BattlePassState() != BattlePassStates::Active) UI_ClosePopup_Confirm();
    });
    on([this](const GrantPremiumBattlePassEvent&) { UI_ClosePopup_Confirm(); });
}

void BattlePassPremiumUpsellPopup::OnShowPopup(const UIShowBattlePassPremiumUpsellPopupEvent& request) {
    if (!_pass || !_pass->SellsPremium()) return;
    _pass->StartPremiumOffer();
    _offerId = request.OfferId;
    ShowPopup();
}

void BattlePassPremiumUpsellPopup::Fill() {
    const BattlePassThemeSettings& theme = _pass->Theme();
    const int prizes = _pass->GetUnlockedTiers().Steps();
    const std::string waiting = format("x{}", prizes);
    waitingGroup->setActive(prizes > 1);  // a single reward is not worth mentioning
    multiplierLabel->SetTextDirectly(waiting);
    premiumRewardLabel->Set({LocID("Pass_UpsellWaiting"), {waiting}});
    unlimitedTiersImage->setSprite(theme.UnlimitedTiersPromoImage);
    bannerImage->setSprite(theme.MainBanner);
    heroImage->setSprite(theme.HeroArt);
    timerLabel->CountTo(DateTime(_pass->SaveData().BattlePassEndDateTimestamp));
    UpdateDiscountUI();
}

void BattlePassPremiumUpsellPopup::UpdateDiscountUI() {
    if (!_pass) return;
    const bool hasDiscount = _pass->OfferTimeRemaining().Ticks > 0;
    _product = &_pass->PremiumProduct();
    discountTagContainer->setActive(hasDiscount);
    discountTimerContainer->setActive(hasDiscount);
    _asking = {};
    if (!hasDiscount) return buyLabel->Show(_product->ProductId());
    offerTimerLabel->CountTo(DateTime(_pass->SaveData().PremiumOfferEndTimeStamp));
    _asking = ShowBothPrices();
}

Task<> BattlePassPremiumUpsellPopup::ShowBothPrices() {
    buyLabel->ShowText(IAPService::NO_PRICE);
    // Get the product ID before waiting for the store, because the season may change in the meantime.
    const std::string usualProduct = _pass->Theme().PremiumIAPData->ProductId();
    co_await _iapService->WaitForStore();
    const std::string usual = co_await _iapService->GetIAPPriceString(usualProduct);
    const std::string lowered = co_await _iapService->GetIAPPriceString(_product->ProductId());
    if (lowered != IAPService::NO_PRICE) buyLabel->ShowText(format("<s>{}</s> {}", usual, lowered));
}

void BattlePassPremiumUpsellPopup::PremiumPurchased() {
    Close(true);
    publish(UIShowBattlePassPopupEvent());
}

void BattlePassPremiumUpsellPopup::Close(bool purchased) {
    UI_ClosePopup_Confirm();
    if (!_offerId.empty()) SendClaimAnalytics(_offerId, purchased);
}
}  // namespace

CONTENT(BattlePassPremiumUpsellPopup, BASE(UIPanel_Popup), multiplierLabel, premiumRewardLabel, timerLabel,
        offerTimerLabel, buyLabel, unlimitedTiersImage, bannerImage, heroImage, waitingGroup, discountTagContainer,
        discountTimerContainer, ACTION(UI_BuyPremium), ACTION(UI_ShowInfo))
OPENED_BY(BattlePassPremiumUpsellPopup, POPUP_BATTLEPASS_UPSELL, UIShowBattlePassPremiumUpsellPopupEvent)
