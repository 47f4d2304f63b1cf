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

// Restores ad removal and pet outfits that were purchased but are missing from the save, for example on a new device.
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
