#pragma once
#include "core/save/data/OfferSaveData.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class Doorkeeper;
class IAPService;
class IPlayerDataService;
class ProductGranter;

// What a chain of offers owes to who has begun it: the same chain as long as its slot is open, and when it has ended,
// the free steps behind one that was paid for. They are given as soon as the player is free.
class OfferChains : public Living {
public:
    OfferChains();

    // The chain that the slot began with, also for a player who has changed cohorts since.
    std::string KeepBegun(std::string offerID, DateTime slotStart) const;
    void End(OfferSaveData& record);  // nothing happens for an offer of another type

private:
    void AnnounceGifts();
    void GiveWhatIsOwed();
    ScheduledOfferSaveData& Saves() const;

    Inject<ActiveCampaign> _activeCampaign;
    Inject<Doorkeeper> _doorkeeper;
    Inject<IAPService> _iapService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ProductGranter> _granter;
};
