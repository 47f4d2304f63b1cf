#pragma once
#include "engine/scene/scene.h"
#include "shop/offers/OfferInstance.h"

class AddressableImage;
class CountdownLabel;
class UILocLabelTextMesh;

// The shop's row for a chain or for tiers, which opens their popup (widget shop/offers/SpecialOfferTile).
class SpecialOfferShopTile : public Component {
public:
    void SetOfferData(SharedOffer offer);
    void UI_ShowPopup();

protected:
    Ref<UILocLabelTextMesh> titleText, subText;
    Ref<CountdownLabel> timerText;
    Ref<AddressableImage> offerImage;

private:
    SharedOffer _offerInstance;
};
