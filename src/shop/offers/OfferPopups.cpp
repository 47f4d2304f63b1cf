#include "shop/offers/OfferPopups.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "level/api/LevelMessages.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/SalesTurn.h"
#include "shop/api/OfferMessages.h"
#include "shop/offers/OffersService.h"

OfferPopups::OfferPopups() : _settings(_configService->GetGlobalConfig<GlobalOfferSettings>()) {
    on([this](const LevelLoadedEvent&) { on(_timeService->OnUpdate, &OfferPopups::OnTimerUpdated); });
}

void OfferPopups::ShowOfferPopup(const OfferInstance& offer, LocID overrideTitle, LocID overrideSubTitle) {
    const OfferData& data = *offer.OfferData;
    if (data.OfferType == OfferTypes::TieredOffer)
        publish(UIShowTieredOfferPopupEvent{overrideTitle, overrideSubTitle});
    else if (data.OfferType != OfferTypes::ChainOffer)
        publish(UIShowOfferPopupEvent{offer.OfferID(), overrideTitle, overrideSubTitle});
    else if (data.OfferVisualTypes == OfferVisualTypes::NormalChain)
        publish(UIShowChainOfferPopupEvent{overrideTitle, overrideSubTitle});
    else
        publish(UIShowVerticalChainOfferPopupEvent{overrideTitle, overrideSubTitle});
}

void OfferPopups::OnTimerUpdated() {
    if (!_offersService->Initialized() || _offersService->AreHeld()) return;
    if (!_gameStateService->IsOnMainHudAndNotInteracting(true)) return;
    if (!TryShowNewPopup()) TryShowLastChancePopup();
}

bool OfferPopups::TryShowNewPopup() {
    const auto& oneTime = _offersService->OneTimeOffersPending;
    const auto unseen = std::ranges::find(oneTime, false, [](const auto& offer) { return offer->HasCome; });
    if (unseen != oneTime.end()) {
        if (!_salesTurn->Take()) return false;
        const SharedOffer offer = *unseen;
        offer->HasCome = true;
        ShowOfferPopup(*offer);
    } else {
        const ActiveOffers& offers = _offersService->AllActiveOffers;
        const auto waiting = std::ranges::find_if(offers, [&](const SharedOffer& offer) {
            return offer->OfferData->PopupDelayInMins > 0 && !offer->SaveData->HasShownOfferPopup &&
                   !std::ranges::count(_settings.GemBridgingTypes, offer->OfferData->OfferType);
        });
        if (waiting == offers.end()) return false;
        _offersToShowTimer += Game::current().frameTime();
        if (_offersToShowTimer < (*waiting)->OfferData->PopupDelayInMins * 60) return false;
        if (!_salesTurn->Take()) return false;
        const SharedOffer offer = *waiting;
        ShowOfferPopup(*offer);
        offer->SaveData->HasShownOfferPopup = true;
    }
    _offersToShowTimer = 0;
    publish(SaveGameEvent{.Source = "CheckToShowNewPopup"});
    return true;
}

void OfferPopups::TryShowLastChancePopup() {
    const ActiveOffers& offers = _offersService->AllActiveOffers;
    const auto waiting = std::ranges::find_if(offers, [](const SharedOffer& offer) {
        return offer->OfferData->LastChancePopupMinsRemaining > 0 && !offer->SaveData->HasShownLastChanceOfferPopup;
    });
    if (waiting == offers.end()) return;
    const SharedOffer offer = *waiting;
    const OfferData& data = *offer->OfferData;
    if ((offer->GetEndDate() - _timeService->Now()).TotalMinutes() > data.LastChancePopupMinsRemaining) return;
    if (!_salesTurn->Take()) return;
    ShowOfferPopup(*offer, data.LastChancePopupTitleOverride, data.LastChancePopupSubTitleOverride);
    offer->SaveData->HasShownLastChanceOfferPopup = true;
    publish(SaveGameEvent{.Source = "CheckToShowLastChancePopup"});
}
