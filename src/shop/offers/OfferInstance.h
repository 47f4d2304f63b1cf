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

// A player's offer. Combines the offer's authored data with its save record, and updates the record in place.
class OfferInstance {
public:
    // Returns a new save record. Without `minsToExpire`, the offer's data defines the duration.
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
    // Returns when the offer ends. An offer that is tied to an event ends with the event, unless its save record has
    // its own duration.
    DateTime GetEndDate() const;
    float GetActiveInSeconds() const;

    const IAPData& SubOffer(int index) const;
    int SubOfferCount() const { return int(OfferData->AllIAPData.size()); }
    int GetOfferPurchaseCount(int index) const { return SaveData->GetSubOfferPurchaseCount(size_t(index)); }
    int GetRemainingPurchases(int index) const;
    std::optional<int> GetLatestOfferIndex() const;  // index of the first sub-offer below its own purchase limit
    const IAPData* GetNextOfferData() const;         // the first sub-offer below its own purchase limit, or null
    bool AnyRemainingOffersAvailable() const;
    bool IsFinished() const;  // true if the offer is sold out, or is a one-time popup that was shown
    void IncrementOfferPurchased(int index) { SaveData->IncrementSubOfferPurchaseCount(size_t(index)); }

private:
    DateTime Expiry() const;

    const ITimeService& _timeService;
    const ActiveCampaign& _activeCampaign;
    InjectFromLevel<ILTEService> _lteService;
};

// Shared, because views and running purchases may keep an offer after it has ended.
using SharedOffer = std::shared_ptr<OfferInstance>;

// The live offers except one-time popups, with at most one of each type. Their popups are shown in list order. A new
// offer takes the most recently freed position, or is added at the end if there is none.
class ActiveOffers {
public:
    auto begin() const { return _offers.begin(); }
    auto end() const { return _offers.end(); }
    bool empty() const { return _offers.empty(); }
    size_t size() const { return _offers.size(); }
    SharedOffer Find(OfferTypes type) const;  // null when there is none

    void Add(SharedOffer offer);
    void Remove(const OfferInstance& offer);  // no-op if the offer is not in the list

private:
    std::vector<SharedOffer> _offers;
    std::vector<int> _places, _freedPlaces;  // _places has one entry per offer, in ascending order
};
