#include "engine/scene/template.h"
#include "level/api/LevelMessages.h"
#include "presentation/input/InputService.h"
#include "shop/offers/OfferPopups.h"
#include "shop/offers/OffersService.h"
#include "shop/purchases/IAPData.h"
#include "ui/widgets/CountdownLabel.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/buttons/SideButton.h"

namespace {
// The side button of one type of offer. It is there while such an offer is live, with its icon and its time.
class OfferHudButton : public Component {
public:
    void UI_ShowPopup() {
        if (OfferType == OfferTypes::ChainOffer || OfferType == OfferTypes::TieredOffer) _nonFreeRewardShown = true;
        Refresh();
        const SharedOffer offer = Offer();
        if (offer && InputService::CanTap()) OfferPopups::ShowOfferPopup(*offer);
    }

protected:
    void Awake() override {
        on([this](const LevelLoadedEvent&) { Refresh(); });
        on([this](const OffersUpdatedEvent&) { Refresh(); });
        Refresh();
    }

    OfferTypes OfferType{};
    Ref<SideButton> _button;
    Ref<CountdownLabel> TimerText;

private:
    SharedOffer Offer() const { return _offersService ? _offersService->AllActiveOffers.Find(OfferType) : nullptr; }

    void Refresh() {
        const SharedOffer offer = Offer();
        object().setActive(bool(offer));
        if (!offer) return;
        _button->SetIcon(offer->OfferData->IconImageId);
        TimerText->CountTo(offer->GetEndDate());
        const IAPData* next = offer->GetNextOfferData();
        if (next && (next->OfferPurchaseType == OfferPurchaseTypes::Free || !*_nonFreeRewardShown))
            _button->Badge().ShowNotificationBadgeAsCTA();
        else
            _button->Badge().Hide();
    }

    // Once a chain or tiers were looked at, all these buttons call only for what is free.
    static inline PerGame<bool> _nonFreeRewardShown = false;
    FromLevel<OffersService> _offersService;
};
}  // namespace

CONTENT(OfferHudButton, OfferType, _button, TimerText, ACTION(UI_ShowPopup))
