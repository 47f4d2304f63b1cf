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

// A popup of one offer. While it is open, it holds the schedule of the offers; see OfferScheduleHold.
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

// The popup of an offer that shows several sub-offers: a chain or tiers. When the offer's time is up, nothing more can
// be bought. A purchase that is under way still counts, and closes the popup.
class SubOffersPopup : public BaseOfferPopup {
protected:
    SharedOffer FindOffer(OfferTypes type) const;  // null when none is live
    void ShowHeading(const OfferInstance& offer, LocID overrideTitle, LocID overrideSubTitle);
    // Buys a sub-offer. AfterRewards is called when its rewards have been shown, unless the popup was closed or its
    // time ran out meanwhile.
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
