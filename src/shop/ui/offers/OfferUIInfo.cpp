#include "shop/ui/offers/OfferUIInfo.h"

#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/offers/OfferPopups.h"
#include "shop/offers/OfferSeller.h"
#include "shop/offers/OffersService.h"
#include "shop/purchases/IAPData.h"
#include "shop/ui/offers/OfferPriceButton.h"
#include "shop/ui/offers/OfferRewardViews.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/CountdownLabel.h"

CONTENT(OfferUIInfo, costButton, rewards, titleText, valueText, availableText, endTimerText, timerGroup, valueGroup,
        pictureImage, backgroundImage, defaultParticleGroup, singlePfxGroup, multiPfxGroup, ACTION(UI_BuyIAP),
        ACTION(UI_ShowPopup))

void OfferUIInfo::Awake() {
    on(endTimerText->OnEnded, [this] { OnExpired(); });
}

SharedOffer OfferUIInfo::SetOfferData(const std::string& offerID, const std::string& sourceID, LocID overrideTitle) {
    const SharedOffer offer = _offersService ? _offersService->GetOfferInstance(offerID) : nullptr;
    if (!offer) return nullptr;
    _shownOffer = offer;
    _sourceID = sourceID + " | " + offerID;
    const OfferData& data = *offer->OfferData;
    const IAPData& product = offer->SubOffer(0);

    costButton->Show(product);
    rewards->Show(product.AllRewards, offerID);
    ShowEffects(data, product.AllRewards.size());
    pictureImage->SetSprite(data.Picture());
    if (backgroundImage) backgroundImage->SetSprite(data.BackgroundImageId);
    if (*ShowOfferNamesInstead)
        titleText->SetTextDirectly(offerID);
    else
        titleText->Set(overrideTitle ? overrideTitle : data.OfferTitle);
    valueText->Set({LocID("Offer_Value_sxahmxk"), {std::to_string(data.OfferValue)}});
    valueGroup->setActive(data.OfferValue > 1);
    availableText->Set({LocID("Offer_Available_icejcta"),
                        {std::to_string(offer->GetRemainingPurchases(0)), std::to_string(product.PurchaseLimit)}});

    const bool hasEnd = !data.IsOneTimePopup && !data.IsPermanent;
    timerGroup->setActive(hasEnd);
    hasEnd ? endTimerText->CountTo(offer->GetEndDate()) : endTimerText->Stop();
    return offer;
}

void OfferUIInfo::ShowEffects(const OfferData& offer, size_t rewardCount) {
    for (const Ref<SceneObject>& effect : singlePfxGroup) effect->setActive(rewardCount < 2);
    for (const Ref<SceneObject>& effect : multiPfxGroup) effect->setActive(rewardCount >= 2);
    if (_uniqueBackgroundParticle) _uniqueBackgroundParticle->destroy();
    defaultParticleGroup->setActive(!offer.UIParticle.IsSet());
    if (defaultParticleGroup->active()) return;
    _uniqueBackgroundParticle = &spawn(offer.UIParticle.Address, object().scope(), defaultParticleGroup->parent());
    _uniqueBackgroundParticle->setPosition(defaultParticleGroup->position());
}

void OfferUIInfo::UI_BuyIAP() {
    if (_shownOffer && _seller)
        _seller->BuyIAP({_shownOffer, 0, object().position(), costButton->PriceText(), _sourceID, OnPurchased});
}

void OfferUIInfo::UI_ShowPopup() {
    if (_shownOffer) OfferPopups::ShowOfferPopup(*_shownOffer);
}
