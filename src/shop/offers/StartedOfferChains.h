#pragma once
#include "core/save/data/OfferSaveData.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class IAPService;
class IPlayerDataService;
class NewsScheduler;
class ProductGranter;

// Keeps a chain of offers the same for a player who has begun it, as long as its slot in the calendar is open. When the
// chain has ended, the player still gets the free steps that follow a bought step, at the next quiet moment.
class StartedOfferChains : public LivingObject {
public:
    StartedOfferChains();

    // Returns the id of the chain with which the slot began, even if the player has changed cohorts since. Returns
    // `offerID` if the slot did not begin with such a chain.
    std::string StartedChainOr(std::string offerID, DateTime slotStart) const;
    void End(OfferSaveData& record);  // does nothing if the offer is no chain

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
