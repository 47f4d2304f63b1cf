#pragma once
#include "engine/scene/scene.h"
#include "shop/offers/OfferInstance.h"

class AddressableImage;
class CountdownLabel;
class UILocLabelTextMesh;

// The shop row of a chain or tiered offer (widget shop/offers/SpecialOfferTile). A tap opens the offer's popup.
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
