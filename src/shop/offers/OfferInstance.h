#pragma once
#include <memory>
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "core/save/data/OfferSaveData.h"
#include "engine/base/callback.h"
#include "shop/offers/OfferData.h"

class ActiveCampaign;
class ILTEService;
class ITimeService;

// One offer that is live for the player. It joins the authored data of the offer with its record in the save, and
// changes that record in place.
class OfferInstance {
public:
    // Returns a record for the save. Without `minsToExpire` the offer lasts as long as its data says.
    static Record<OfferSaveData> NewRecord(const struct OfferData& offerData, DateTime startDate,
                                           std::optional<int> minsToExpire = {});

    OfferInstance(const struct OfferData& offerData, Saved<OfferSaveData> saveData, bool isScheduled,
                  const ITimeService& timeService, const ActiveCampaign& activeCampaign);

    const struct OfferData* OfferData;
    const Saved<OfferSaveData> SaveData;
    const bool IsScheduledOffer;  // whether the offer came from the calendar, not from the campaign
    bool IsRemoved = false;
    Event<> OnOfferRemoved;

    const std::string& OfferID() const { return SaveData->OfferID; }

    bool CanExpire() const { return OfferData->IsTimed || SaveData->HasExpiration; }
    float GetMinsToExpire() const;
    bool HasExpired() const;
    // An offer that is tied to an event ends with the event, unless the save sets another end.
    DateTime GetEndDate() const;
    float GetActiveInSeconds() const;

    const IAPData& SubOffer(int index) const;
    int SubOfferCount() const { return int(OfferData->AllIAPData.size()); }
    int GetOfferPurchaseCount(int index) const { return SaveData->GetSubOfferPurchaseCount(size_t(index)); }
    int GetRemainingPurchases(int index) const;
    std::optional<int> GetLatestOfferIndex() const;  // the first sub-offer that has not reached its own limit
    const IAPData* GetNextOfferData() const;         // that sub-offer, or null
    bool AnyRemainingOffersAvailable() const;
    bool IsFinished() const;  // true when the offer is sold out, or is a one-time popup that was shown
    void IncrementOfferPurchased(int index) { SaveData->IncrementSubOfferPurchaseCount(size_t(index)); }

private:
    DateTime Expiry() const;

    const ITimeService& _timeService;
    const ActiveCampaign& _activeCampaign;
    InjectFromLevel<ILTEService> _lteService;
};

// Views and running purchases may hold an offer after it has ended.
using SharedOffer = std::shared_ptr<OfferInstance>;

// The live offers except one-time popups, one of each type at most. The offer that stands first shows its popup first.
// A new offer takes the place that was freed last, or else the end.
class ActiveOffers {
public:
    auto begin() const { return _offers.begin(); }
    auto end() const { return _offers.end(); }
    bool empty() const { return _offers.empty(); }
    size_t size() const { return _offers.size(); }
    SharedOffer Find(OfferTypes type) const;  // null when there is none

    void Add(SharedOffer offer);
    void Remove(const OfferInstance& offer);  // does nothing for an offer that is not here

private:
    std::vector<SharedOffer> _offers;
    std::vector<int> _places, _freedPlaces;  // _places has one for each offer, in rising order
};
