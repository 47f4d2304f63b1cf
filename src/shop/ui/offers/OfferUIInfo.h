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

// Shows an offer, and sells its first sub-offer. Used in shop rows (widget shop/offers/ShopOffer) and in popups.
class OfferUIInfo : public Component {
public:
    // A debug option that shows the ids of offers instead of their titles.
    static inline PerGame<bool> ShowOfferNamesInstead = false;

    // Shows and returns the offer, or returns null if it is not live. `sourceID` names the screen for analytics.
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
    Ref<SceneObject> defaultParticleGroup;                // hidden if the offer has its own effect
    std::vector<Ref<SceneObject>> singlePfxGroup, multiPfxGroup;

private:
    void ShowEffects(const OfferData& offer, size_t rewardCount);

    InjectFromLevel<OffersService> _offersService;
    InjectFromLevel<OfferSeller> _seller;
    SharedOffer _shownOffer;
    std::string _sourceID;
    Ref<SceneObject> _uniqueBackgroundParticle;
};
