#include "shop/offers/OfferInstance.h"

#include <algorithm>
#include <cmath>

#include "core/config/ActiveCampaign.h"
#include "core/time/ITimeService.h"
#include "events/api/ILTEService.h"
#include "shop/purchases/IAPData.h"

OfferInstance::OfferInstance(const struct OfferData& offerData, Saved<OfferSaveData> saveData, bool isScheduled,
                             const ITimeService& timeService, const ActiveCampaign& activeCampaign)
    : OfferData(&offerData),
      SaveData(std::move(saveData)),
      IsScheduledOffer(isScheduled),
      _timeService(timeService),
      _activeCampaign(activeCampaign) {}

Record<OfferSaveData> OfferInstance::NewRecord(const struct OfferData& offerData, DateTime startDate,
                                               std::optional<int> minsToExpire) {
    return Record<OfferSaveData>(
        OfferSaveData{.OfferID = offerData.name(),
                      .OfferStartDate = startDate,
                      .SubOfferSaveData = std::vector<SubOfferSaveData>(offerData.AllIAPData.size()),
                      .HasExpiration = minsToExpire.has_value(),
                      .MinsToExpire = float(minsToExpire.value_or(0))});
}

float OfferInstance::GetMinsToExpire() const {
    return SaveData->HasExpiration ? SaveData->MinsToExpire : OfferData->ExpireInHours * 60;
}

DateTime OfferInstance::Expiry() const { return SaveData->OfferStartDate + TimeSpan::FromMinutes(GetMinsToExpire()); }

bool OfferInstance::HasExpired() const { return Expiry() < _timeService.Now(); }

DateTime OfferInstance::GetEndDate() const {
    if (SaveData->HasExpiration || !OfferData->IsTiedToLTE || !_activeCampaign.IsEvent() || !_lteService)
        return Expiry();
    return _timeService.Now() + TimeSpan::FromSeconds(_lteService->GetLTETimeInSeconds());
}

float OfferInstance::GetActiveInSeconds() const {
    return float(std::nearbyint((_timeService.Now() - SaveData->OfferStartDate).TotalSeconds()));
}

const IAPData& OfferInstance::SubOffer(int index) const { return *OfferData->AllIAPData.at(size_t(index)); }

int OfferInstance::GetRemainingPurchases(int index) const {
    return SubOffer(index).PurchaseLimit - GetOfferPurchaseCount(index);
}

std::optional<int> OfferInstance::GetLatestOfferIndex() const {
    for (int index = 0; index < SubOfferCount(); ++index) {
        if (GetRemainingPurchases(index) > 0) return index;
    }
    return {};
}

const IAPData* OfferInstance::GetNextOfferData() const {
    const std::optional<int> index = GetLatestOfferIndex();
    return index ? &SubOffer(*index) : nullptr;
}

bool OfferInstance::AnyRemainingOffersAvailable() const {
    int64_t purchases = 0;
    for (int index = 0; index < SubOfferCount(); ++index) purchases += GetOfferPurchaseCount(index);
    if (OfferData->PurchaseLimit > 0 && purchases >= OfferData->PurchaseLimit) return false;
    return GetLatestOfferIndex().has_value();
}

bool OfferInstance::IsFinished() const {
    return !AnyRemainingOffersAvailable() || (OfferData->IsOneTimePopup && SaveData->HasShownOfferPopup);
}

SharedOffer ActiveOffers::Find(OfferTypes type) const {
    const auto found = std::ranges::find(_offers, type, [](const auto& offer) { return offer->OfferData->OfferType; });
    return found == _offers.end() ? nullptr : *found;
}

void ActiveOffers::Add(SharedOffer offer) {
    int place = int(_offers.size());
    if (!_freedPlaces.empty()) {
        place = _freedPlaces.back();
        _freedPlaces.pop_back();
    }
    const auto at = std::ranges::lower_bound(_places, place);
    _offers.insert(_offers.begin() + (at - _places.begin()), std::move(offer));
    _places.insert(at, place);
}

void ActiveOffers::Remove(const OfferInstance& offer) {
    const auto found = std::ranges::find(_offers, &offer, [](const SharedOffer& each) { return each.get(); });
    if (found == _offers.end()) return;
    const auto place = _places.begin() + (found - _offers.begin());
    _freedPlaces.push_back(*place);
    _places.erase(place);
    _offers.erase(found);
}
