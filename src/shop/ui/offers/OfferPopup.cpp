#include <utility>

#include "analytics/api/ClaimAnalyticEvent.h"
#include "core/text/DateText.h"
#include "engine/canvas/button.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/api/IShopOffersInfo.h"
#include "shop/api/OfferMessages.h"
#include "shop/api/ShopPanelIds.h"
#include "shop/offers/OffersService.h"
#include "shop/purchases/IAPData.h"
#include "shop/ui/offers/BaseOfferPopup.h"
#include "shop/ui/offers/OfferRewardViews.h"
#include "shop/ui/offers/OfferUIInfo.h"
#include "ui/panels/OpenedBy.h"
#include "ui/widgets/buttons/PaidButton.h"

namespace {
// Shows an offer with a single bundle. Asks for confirmation before a one-time offer is dismissed.
class OfferPopup : public BaseOfferPopup {
public:
    void OnShowPopup(const UIShowOfferPopupEvent& message) {
        confirmationPopup->setActive(false);
        const SharedOffer offer = offerUIInfo->SetOfferData(message.OfferID, "pnl_popup", message.OverrideTitleLocID);
        if (!offer) return;
        _purchased = false;
        dismissText->Set(LocID(offer->OfferData->IsOneTimePopup ? "Offer_NoThanks_cdkissp" : "Offer_Later_kfcxsfr"));
        ShowPopupOf(offer);
    }

    void UI_Leave() override {
        const bool isAsking = confirmationPopup->active();
        if (isAsking || (_shownOffer && _shownOffer->OfferData->IsOneTimePopup))
            return confirmationPopup->setActive(!isAsking);
        UI_ClosePopup_Cancel();
    }

protected:
    void OnInit() override {
        offerUIInfo->OnPurchased = callback(&OfferPopup::OnPurchased);
        offerUIInfo->OnExpired = callback([this] { UI_ClosePopup_Cancel(); });
        // A web shop purchase does not call OnPurchased, so detect it by the number of remaining purchases.
        on([this](const OffersUpdatedEvent&) {
            if (_shownOffer && _shownOffer->GetRemainingPurchases(0) <= 0) OnPurchased();
        });
    }

    void OnHideCalled() override {
        if (_shownOffer) ReportClosing(*_shownOffer);
        BaseOfferPopup::OnHideCalled();
        if (_offersService) _offersService->RemoveFinished();
    }

    Ref<OfferUIInfo> offerUIInfo;
    Ref<SceneObject> confirmationPopup;
    Ref<UILocLabelTextMesh> dismissText;

private:
    void OnPurchased() {
        if (!_shownOffer) return;
        _purchased = true;
        UI_ClosePopup_Cancel();
    }

    void ReportClosing(const OfferInstance& offer) const {
        Json parameters = Json::object();
        parameters.set("AvailableTime", ToUnixTimeStampString(offer.SaveData->OfferStartDate));
        parameters.set("PopUpEngagement", _purchased ? "PURCHASED" : "CLOSED");
        parameters.set("SubOfferPlacement", 0);
        parameters.set("SubOfferID", offer.SubOffer(0).name());
        publish(ClaimAnalyticEvent{TransactionMethodTypes::SINK, offerUIInfo->SourceID(), parameters});
    }

    InjectFromLevel<OffersService> _offersService;
    bool _purchased = false;
};

// Asks for confirmation before an offer is bought with gems or another in-game currency.
class PurchaseConfirmationPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowPurchaseConfirmationPopupEvent& message) {
        costText->SetTextDirectly(message.CostAmount);
        descriptionText->SetSubstituteStrings({message.ItemName});
        ramainingEnough->SetSubstituteStrings({format("{}/{}", message.RemainingAmount, message.MaxAmountAvailable)});
        rewards->Show(message.Product->GetRewards(message.Product->OfferPurchaseType), message.Product->name());
        _onPurchased = message.OnConfirmed;
        ShowPopup();
    }

    void UI_Buy() {
        std::exchange(_onPurchased, {})();
        UI_ClosePopup_Confirm();
    }

protected:
    void OnInit() override { PaidButton::On(*buyButton); }
    void OnHideCalled() override { _onPurchased = {}; }

    Ref<UILocLabelTextMesh> costText, descriptionText, ramainingEnough;
    Ref<OfferRewardsView> rewards;
    Ref<Button> buyButton;

private:
    Callback<> _onPurchased;
};
}  // namespace

CONTENT(OfferPopup, BASE(UIPanel_Popup), offerUIInfo, confirmationPopup, dismissText)
OPENED_BY(OfferPopup, POPUP_Offer_Info, UIShowOfferPopupEvent)

CONTENT(PurchaseConfirmationPopup, BASE(UIPanel_Popup), costText, descriptionText, ramainingEnough, rewards, buyButton,
        ACTION(UI_Buy))
OPENED_BY(PurchaseConfirmationPopup, POPUP_PurchaseConfirmation, UIShowPurchaseConfirmationPopupEvent)
