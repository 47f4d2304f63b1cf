#include "shop/ui/offers/SpecialOfferShopTile.h"

#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "shop/offers/OfferPopups.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/CountdownLabel.h"

CONTENT(SpecialOfferShopTile, titleText, subText, timerText, offerImage, ACTION(UI_ShowPopup))

void SpecialOfferShopTile::SetOfferData(SharedOffer offer) {
    _offerInstance = std::move(offer);
    const OfferData& data = *_offerInstance->OfferData;
    offerImage->SetSprite(data.Picture());
    titleText->Set(data.OfferTitle);
    subText->Set(data.OfferSubTitle);
    timerText->CountTo(_offerInstance->GetEndDate());
}

void SpecialOfferShopTile::UI_ShowPopup() {
    if (_offerInstance) OfferPopups::ShowOfferPopup(*_offerInstance);
}
