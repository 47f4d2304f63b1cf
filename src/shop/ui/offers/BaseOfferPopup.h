#pragma once
#include "shop/offers/OfferInstance.h"
#include "shop/offers/OfferScheduleHold.h"
#include "ui/panels/UIPanel.h"

class AddressableImage;
class CanvasGroup;
class CountdownLabel;
class OfferPopups;
class OfferSeller;
class OffersService;
class UILocLabelTextMesh;

// Base class of popups that show an offer. Pauses the offer schedule while the popup is open; see OfferScheduleHold.
class BaseOfferPopup : public UIPanel_Popup {
protected:
    void ShowPopupOf(SharedOffer offer);
    void OnSeen() override;
    void OnHideCalled() override;

    SharedOffer _shownOffer;  // null while the popup is hidden

private:
    InjectFromLevel<OfferPopups> _unasked;
    OfferScheduleHold _scheduleHold;
};

// Base class of popups for offers with several sub-offers: chains and tiered offers. Once the offer's time is up,
// nothing more can be bought. A purchase that is already in progress still counts, and then the popup closes.
class SubOffersPopup : public BaseOfferPopup {
protected:
    SharedOffer FindOffer(OfferTypes type) const;  // null if no such offer is live
    void ShowHeading(const OfferInstance& offer, LocID overrideTitle, LocID overrideSubTitle);
    // Buys a sub-offer. AfterRewards is called once its rewards have been shown, unless the popup was closed or the
    // offer's time ran out in the meantime.
    void Buy(int index, std::string priceText);
    virtual void OnPurchasedOffer() = 0;
    virtual void AfterRewards() = 0;
    void OnInit() override;
    void OnHideCalled() override;

    Ref<UILocLabelTextMesh> titleText, subText;
    Ref<CountdownLabel> offerTimer;
    Ref<CanvasGroup> goods;
    Ref<AddressableImage> pictureImage, backgroundImage;

private:
    void SetForSale(bool isForSale);

    InjectFromLevel<OfferSeller> _seller;
    InjectFromLevel<OffersService> _offersService;
    bool _awaitsRewards = false;
};
