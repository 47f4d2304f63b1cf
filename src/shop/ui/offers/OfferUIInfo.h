#pragma once
#include "engine/scene/scene.h"
#include "shop/offers/OfferInstance.h"

class AddressableImage;
class CountdownLabel;
class OfferPriceButton;
class OfferRewardsView;
class OfferSeller;
class OffersService;
class UILocLabelTextMesh;

// Shows one offer with its first sub-offer, and sells that sub-offer: as a row of the shop (widget
// shop/offers/ShopOffer), and in popups.
class OfferUIInfo : public Component {
public:
    // Testers can show the offers' names in place of the titles.
    static inline PerGame<bool> ShowOfferNamesInstead = false;

    // Returns null when there is no such offer. `sourceID` names the screen for analytics.
    SharedOffer SetOfferData(const std::string& offerID, const std::string& sourceID, LocID overrideTitle = {});
    const std::string& SourceID() const { return _sourceID; }  // names the screen and the offer
    void UI_BuyIAP();
    void UI_ShowPopup();

    Callback<> OnPurchased, OnExpired;

protected:
    void Awake() override;

    Ref<OfferPriceButton> costButton;
    Ref<OfferRewardsView> rewards;
    Ref<UILocLabelTextMesh> titleText, valueText, availableText;
    Ref<CountdownLabel> endTimerText;
    Ref<SceneObject> timerGroup, valueGroup;
    Ref<AddressableImage> pictureImage, backgroundImage;  // `backgroundImage` may be missing
    Ref<SceneObject> defaultParticleGroup;                // hidden if the offer has an effect of its own
    std::vector<Ref<SceneObject>> singlePfxGroup, multiPfxGroup;

private:
    void ShowEffects(const OfferData& offer, size_t rewardCount);

    InjectFromLevel<OffersService> _offersService;
    InjectFromLevel<OfferSeller> _seller;
    SharedOffer _shownOffer;
    std::string _sourceID;
    Ref<SceneObject> _uniqueBackgroundParticle;
};
