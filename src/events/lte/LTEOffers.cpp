#include "events/lte/LTEOffers.h"

#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/time/ITimeService.h"
#include "events/api/LTEMessages.h"
#include "events/api/LTESettings.h"
#include "events/lte/LTEService.h"
#include "shop/offers/OffersService.h"
#include "shop/offers/TimedOfferHelper.h"

LTEOffers::LTEOffers() {
    _timeService->AddBatchTick(callback(&LTEOffers::CheckTimedOffers));
    on([this](const LTEStateUpdatedEvent& event) {
        if (event.State == LTEStates::Claim) run(TryTriggerPostLTEOffers());
    });
}

void LTEOffers::CheckTimedOffers() {
    if (!_activeCampaign->IsEvent() || _lteService->Progress() != LTEProgress::Running) return;
    const LTESettings* event = _lteService->CurrentLTESettings();
    const float left = _lteService->GetLTETimeInSeconds();
    if (!event || left <= 0) return;
    _timedOffers->CheckToTriggerTimedOffers(event->TimedOffers, left,
                                            _lteService->GetActiveLTESaveData()->TriggeredOfferIDs);
}

Task<> LTEOffers::TryTriggerPostLTEOffers() {
    const LTESettings* event = _lteService->CurrentLTESettings();
    if (_activeCampaign->IsEvent() || !event) co_return;
    co_await until([this] { return _offers->OffersLoaded(); });
    ActiveLTEData* record = _lteService->GetActiveLTESaveData();
    for (const Asset<OfferData>& offer : event->PostOffers) {
        // Events may share an offer. If the previous event's offer only popped up after this event had started, it
        // counts as used. Allow it once more.
        if (record && !std::ranges::count(record->TriggeredOfferIDs, offer.name())) {
            record->TriggeredOfferIDs.push_back(offer.name());
            _offers->AllowToTriggerAgain(offer.name());
        }
        _offers->AddManualOffer(*offer, false, 0);
    }
}

void LTEOffers::ResetAllPostLTEOffers() {
    for (const LTESettings* event : _lteService->AllEvents()) {
        for (const Asset<OfferData>& offer : event->PostOffers)
            _offers->RemoveOfferByIDAndAllowToReactivate(offer.name(), offer->OfferType);
    }
}
