#pragma once
#include "core/save/data/OfferSaveData.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class IAPService;
class IPlayerDataService;
class NewsScheduler;
class ProductGranter;

// Keeps a chain offer from being swapped for another while its calendar slot is open, for example when the player's
// cohort changes. After a chain ends, the player still gets the free steps that were unlocked by a purchase.
class StartedOfferChains : public LivingObject {
public:
    StartedOfferChains();

    // Returns the id of the active chain offer that started with the slot, even if the player's cohort has changed
    // since. Returns `offerID` if there is none, or if `offerID` is not a chain offer of the same visual type.
    std::string StartedChainOr(std::string offerID, DateTime slotStart) const;
    void End(OfferSaveData& record);  // queues the free steps still owed; no-op unless the offer is a chain

private:
    void AnnounceGifts();
    void GiveWhatIsOwed();
    ScheduledOfferSaveData& Saves() const;

    Inject<ActiveCampaign> _activeCampaign;
    Inject<NewsScheduler> _newsScheduler;
    Inject<IAPService> _iapService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ProductGranter> _granter;
};
