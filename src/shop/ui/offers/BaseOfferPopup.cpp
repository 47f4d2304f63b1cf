#include "shop/ui/offers/BaseOfferPopup.h"

#include <utility>

#include "engine/canvas/group.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardScreenMessages.h"
#include "shop/offers/OfferPopups.h"
#include "shop/offers/OfferSeller.h"
#include "shop/offers/OffersService.h"
#include "shop/purchases/IAPData.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/CountdownLabel.h"

CONTENT(SubOffersPopup, BASE(UIPanel_Popup), titleText, subText, offerTimer, goods, pictureImage, backgroundImage)

void BaseOfferPopup::ShowPopupOf(SharedOffer offer) {
    _shownOffer = std::move(offer);
    _scheduleHold = OfferScheduleHold::Take();
    ShowPopup();
}

void BaseOfferPopup::OnSeen() {
    if (_shownOffer && _unasked) _unasked->NoteSeen(*_shownOffer);
}

void BaseOfferPopup::OnHideCalled() {
    _scheduleHold = {};
    _shownOffer = {};
}

void SubOffersPopup::OnInit() {
    on([this](const OnMultiRewardPopupClosedEvent&) {
        if (std::exchange(_awaitsRewards, false)) goods->interactable() ? AfterRewards() : UI_ClosePopup_Cancel();
    });
    on(offerTimer->OnEnded, [this] { SetForSale(false); });
}

void SubOffersPopup::SetForSale(bool isForSale) {
    goods->setInteractable(isForSale);
    goods->setAlpha(isForSale ? 1 : 0.5f);
}

SharedOffer SubOffersPopup::FindOffer(OfferTypes type) const {
    return _offersService ? _offersService->AllActiveOffers.Find(type) : nullptr;
}

void SubOffersPopup::ShowHeading(const OfferInstance& offer, LocID overrideTitle, LocID overrideSubTitle) {
    const OfferData& data = *offer.OfferData;
    titleText->Set(overrideTitle ? overrideTitle : data.OfferTitle);
    subText->Set(overrideSubTitle ? overrideSubTitle : data.OfferSubTitle);
    offerTimer->CountTo(offer.GetEndDate());
    SetForSale(true);
    pictureImage->SetSprite(data.Picture());
    backgroundImage->SetSprite(data.BackgroundImageId);
}

void SubOffersPopup::Buy(int index, std::string priceText) {
    if (!_shownOffer || !_seller) return;
    const std::string source = format("{} | {} | {}", enumName(_shownOffer->OfferData->OfferType), index,
                                      enumName(_shownOffer->SubOffer(index).OfferPurchaseType));
    _seller->BuyIAP({_shownOffer, index, object().position(), std::move(priceText), source, callback([this] {
                         _awaitsRewards = IsShown();
                         OnPurchasedOffer();
                     })});
}

void SubOffersPopup::OnHideCalled() {
    _awaitsRewards = false;
    BaseOfferPopup::OnHideCalled();
}
