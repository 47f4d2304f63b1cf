#pragma once
#include <optional>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "outside/Billing.h"
#include "shop/api/Subscriptions.h"

// Sells products for real money. There are none yet.
class IAPService : public Living {
public:
    bool StoreAvailable() const { return _billing->Available(); }
    Task<> WaitForInitialized() {
        if (!StoreAvailable()) co_await until([this] { return StoreAvailable(); });
    }
    Task<> RestorePurchases() { co_return; }

    std::optional<AdFreePurchase> OwnedAdFreeIAP;
    bool SellsAdFreeSubscription = false;

private:
    Inject<IBilling> _billing;
};
