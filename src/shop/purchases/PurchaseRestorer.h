#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class DeliveredOrderLedger;
class IAPService;
class IPlayerDataService;
class PlatformStore;
class ProductGranter;
class SubscriptionService;
struct IAPData;

// Restores what the player has bought but the save lacks, for example after a change of device: the game without ads
// and the pet's outfits.
class PurchaseRestorer : public LivingObject {
public:
    PurchaseRestorer();

    Task<> RestorePurchases();  // call this when the player asks to restore purchases

private:
    void TryRestoreAdFreeIAP();
    void TryRestoreAndroidPetOutfitIAPs();
    void Restore(const IAPData& iapData);

    Inject<IAPService> _iapService;
    Inject<IPlayerDataService> _playerDataService;
    Inject<PlatformStore> _store;
    Inject<ProductGranter> _granter;
    Inject<DeliveredOrderLedger> _orderLedger;
    Inject<SubscriptionService> _subscriptions;
};
