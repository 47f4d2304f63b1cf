#include "shop/offers/StartedOfferChains.h"

#include <utility>

#include "core/config/ActiveCampaign.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "level/api/LevelMessages.h"
#include "shop/offers/OfferData.h"
#include "shop/purchases/IAPData.h"
#include "shop/purchases/IAPService.h"
#include "shop/purchases/ProductGranter.h"
#include "ui/NewsScheduler.h"

StartedOfferChains::StartedOfferChains() {
    on([this](const LevelLoadedEvent&) { AnnounceGifts(); });
}

ScheduledOfferSaveData& StartedOfferChains::Saves() const {
    return *_playerDataService->Section<ScheduledOfferSaveData>();
}

std::string StartedOfferChains::StartedChainOr(std::string offerID, DateTime slotStart) const {
    const auto isChain = [](const OfferData* offer) {
        return offer && offer->OfferType == OfferTypes::ChainOffer &&
               (offer->OfferVisualTypes == OfferVisualTypes::NormalChain ||
                offer->OfferVisualTypes == OfferVisualTypes::VerticalChain);
    };
    for (const auto& record : Saves().ActiveScheduledOffers) {
        if (record->OfferStartDate != slotStart) continue;
        const OfferData *begun = OfferData::Find(record->OfferID).get(), *named = OfferData::Find(offerID).get();
        if (isChain(begun) && isChain(named) && begun->OfferVisualTypes == named->OfferVisualTypes)
            offerID = record->OfferID;
    }
    return offerID;
}

// Returns the indices of unclaimed free steps that a purchase has unlocked. They are part of that purchase.
static std::vector<size_t> UnlockedGifts(const OfferData& chain, const OfferSaveData& record) {
    std::vector<size_t> gifts;
    bool isPaidFor = false;
    for (size_t step = 0; step < chain.AllIAPData.size(); ++step) {
        const IAPData& product = *chain.AllIAPData[step];
        const bool isFree = product.OfferPurchaseType == OfferPurchaseTypes::Free;
        const bool isTaken = record.GetSubOfferPurchaseCount(step) >= product.PurchaseLimit;
        if (!isFree) isPaidFor = isTaken;
        if (!isTaken && !isPaidFor) break;
        if (!isTaken) gifts.push_back(step);
    }
    return gifts;
}

void StartedOfferChains::End(OfferSaveData& record) {
    const Asset<OfferData> offer = OfferData::Find(record.OfferID);
    if (!offer || offer->OfferType != OfferTypes::ChainOffer) return;
    for (const size_t gift : UnlockedGifts(*offer, record)) {
        Saves().OwedGifts.push_back(offer->AllIAPData[gift].name());
        record.IncrementSubOfferPurchaseCount(gift);
    }
    AnnounceGifts();
}

void StartedOfferChains::AnnounceGifts() {
    if (!_activeCampaign->IsEvent() && !Saves().OwedGifts.empty())
        _newsScheduler->Bring("OwedGifts", callback(&StartedOfferChains::GiveWhatIsOwed));
}

void StartedOfferChains::GiveWhatIsOwed() {
    const SaveTransaction save("OwedGifts");
    for (const std::string& gift : std::exchange(Saves().OwedGifts, {})) {
        if (const IAPData* product = _iapService->FindIAPData(gift))
            _granter->GrantIAP(*product, {.grantingType = RewardGrantingTypes::MultiReward});
    }
}
