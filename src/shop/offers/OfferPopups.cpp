#include "shop/offers/OfferPopups.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/time/ITimeService.h"
#include "level/api/LevelMessages.h"
#include "shop/api/OfferMessages.h"
#include "shop/offers/OffersService.h"
#include "ui/NewsScheduler.h"

OfferPopups::OfferPopups() : _settings(_configService->GetGlobalConfig<GlobalOfferSettings>()) {
    on([this](const LevelLoadedEvent&) {
        on([this](const OffersUpdatedEvent&) { AnnounceOffers(); });
        AnnounceOffers();
    });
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

static DateTime lastChanceOf(const OfferInstance& offer) {
    return offer.GetEndDate() - TimeSpan::FromMinutes(offer.OfferData->LastChancePopupMinsRemaining);
}

void OfferPopups::AnnounceOffers() {
    if (NextOneTimeOffer()) _newsScheduler->Bring("OneTimeOffer", callback(&OfferPopups::ShowOneTimeOffer));
    if (const SharedOffer offer = NextNewOffer()) {
        const auto delay = TimeSpan::FromMinutes(offer->OfferData->PopupDelayInMins);
        _newsScheduler->Bring("NewOffer", callback(&OfferPopups::ShowNewOffer), _timeService->Now() + delay);
    }
    if (const SharedOffer offer = NextLastChance())
        _newsScheduler->Bring("OffersLastChance", callback(&OfferPopups::ShowLastChance), lastChanceOf(*offer));
}

void OfferPopups::ForceShowNextPopup() { _newsScheduler->Bring("NewOffer", callback(&OfferPopups::ShowNewOffer)); }

SharedOffer OfferPopups::NextOneTimeOffer() const {
    const auto& offers = _offersService->OneTimeOffersPending;
    const auto next =
        std::ranges::find(offers, false, [](const SharedOffer& offer) { return offer->SaveData->HasShownOfferPopup; });
    return next == offers.end() ? nullptr : *next;
}

SharedOffer OfferPopups::NextNewOffer() const {
    const ActiveOffers& offers = _offersService->AllActiveOffers;
    const auto next = std::ranges::find_if(offers, [this](const SharedOffer& offer) {
        return offer->OfferData->PopupDelayInMins > 0 && !offer->SaveData->HasShownOfferPopup &&
               !std::ranges::count(_settings.GemBridgingTypes, offer->OfferData->OfferType);
    });
    return next == offers.end() ? nullptr : *next;
}

SharedOffer OfferPopups::NextLastChance() const {
    const ActiveOffers& offers = _offersService->AllActiveOffers;
    const auto next = std::ranges::find_if(offers, [](const SharedOffer& offer) {
        return offer->OfferData->LastChancePopupMinsRemaining > 0 && !offer->SaveData->HasShownLastChanceOfferPopup;
    });
    return next == offers.end() ? nullptr : *next;
}

void OfferPopups::ShowOneTimeOffer() {
    if (const SharedOffer offer = NextOneTimeOffer()) ShowOfferPopup(*offer);
}

void OfferPopups::ShowNewOffer() {
    if (const SharedOffer offer = NextNewOffer()) ShowOfferPopup(*offer);
}

void OfferPopups::ShowLastChance() {
    const SharedOffer offer = NextLastChance();
    if (!offer) return;
    if (lastChanceOf(*offer) > _timeService->Now()) return AnnounceOffers();  // not due yet: schedule it again
    const OfferData& data = *offer->OfferData;
    ShowOfferPopup(*offer, data.LastChancePopupTitleOverride, data.LastChancePopupSubTitleOverride);
}

void OfferPopups::NoteSeen(const OfferInstance& offer) {
    offer.SaveData->HasShownOfferPopup = true;
    if (lastChanceOf(offer) <= _timeService->Now()) offer.SaveData->HasShownLastChanceOfferPopup = true;
    publish(SaveGameEvent{.Source = "OfferSeen"});
    AnnounceOffers();
}
