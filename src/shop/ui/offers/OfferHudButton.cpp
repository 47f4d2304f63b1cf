#include "engine/scene/prefab.h"
#include "level/api/LevelMessages.h"
#include "presentation/input/InputService.h"
#include "shop/offers/OfferPopups.h"
#include "shop/offers/OffersService.h"
#include "shop/purchases/IAPData.h"
#include "ui/widgets/CountdownLabel.h"
#include "ui/widgets/NotificationIcon.h"
#include "ui/widgets/buttons/SideButton.h"

namespace {
// The HUD's side button for one type of offer. Shown while an offer of this type is live, with the offer's icon and
// remaining time.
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

    // Set once the player has opened a chain or tiered offer from its side button. After that, the buttons have badges
    // only for free rewards.
    static inline PerGame<bool> _nonFreeRewardShown = false;
    InjectFromLevel<OffersService> _offersService;
};
}  // namespace

CONTENT(OfferHudButton, OfferType, _button, TimerText, ACTION(UI_ShowPopup))
