#include "shop/offers/TimedOfferHelper.h"

#include <algorithm>

#include "backend/cohorting/CohortingService.h"
#include "core/config/ConfigService.h"
#include "core/save/SaveMessages.h"
#include "core/util/SortStably.h"
#include "shop/offers/OffersService.h"

TimedOfferHelper::TimedOfferHelper() : _settings(_configService->GetGlobalConfig<GlobalOfferSettings>()) {}

std::optional<size_t> TimedOfferHelper::TryGetNextAvailableTimedOffer(
    size_t startingIndex, const TimedOffers& timedOffers, float remainingSeconds,
    const std::vector<std::string>& triggeredOfferIDs) const {
    const auto isPlayers = [&](const Asset<CohortProfile>& profile) {
        return std::ranges::count(_cohortingService->CurrentCohortProfile, profile) > 0;
    };
    for (size_t index = startingIndex; index < timedOffers.size(); ++index) {
        const TimedOfferData& timed = timedOffers[index];
        if (float(timed.HoursRemaining) < remainingSeconds / 3600) continue;
        const std::string_view id = timed.Offer->nameView();
        if (!std::ranges::count(triggeredOfferIDs, id) && std::ranges::all_of(timed.Profiles, isPlayers)) return index;
    }
    return {};
}

void TimedOfferHelper::CheckToTriggerTimedOffers(const TimedOffers& timedOffers, float remainingSeconds,
                                                 std::vector<std::string>& triggeredOfferIDs) {
    if (!_offersService->Initialized()) return;
    const auto nextFrom = [&](size_t index, float seconds) {
        return TryGetNextAvailableTimedOffer(index, timedOffers, seconds, triggeredOfferIDs);
    };
    std::optional<size_t> due;
    for (auto next = nextFrom(0, remainingSeconds); next; next = nextFrom(*due + 1, remainingSeconds)) {
        if (due) _offersService->SaveCampaignOfferUsed(*timedOffers[*due].Offer);
        due = next;
        triggeredOfferIDs.push_back(timedOffers[*due].Offer.name());  // recorded first, because AddManualOffer saves
    }
    if (!due) return;
    const OfferData& offer = *timedOffers[*due].Offer;
    const auto next = nextFrom(*due + 1, 0);
    float minutes =
        remainingSeconds / 60 - (next ? float(timedOffers[*next].HoursRemaining) * 60 : _settings.MinsToUseTimedOffers);
    if (offer.IsTimed) minutes = std::min(minutes, offer.ExpireInHours * 60);
    if (minutes >= 1) _offersService->AddManualOffer(offer, true, Truncate<int>(minutes));
    publish(SaveGameEvent());
}

void TimedOfferHelper::ResetTimedOffers(const TimedOffers& timedOffers) {
    for (const TimedOfferData& timed : timedOffers)
        _offersService->RemoveOfferByIDAndAllowToReactivate(timed.Offer.name(), timed.Offer->OfferType);
}

void SortTimedOffers(std::vector<TimedOfferData>& timedOffers, const Json& json, FieldReader& reader) {
    if (std::erase_if(timedOffers, [](const TimedOfferData& timed) { return !timed.Offer; }))
        reader.error(json, "a timed offer names no offer");
    SortStably(timedOffers, [](const TimedOfferData& timed) { return -timed.HoursRemaining; });
}
