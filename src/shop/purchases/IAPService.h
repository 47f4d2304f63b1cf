#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/application/FromLevel.h"
#include "engine/base/task.h"
#include "engine/math/math.h"
#include "shop/api/Subscriptions.h"

struct IAPData;
struct IAPSettings;

// Who buys, and from where.
struct PurchaseRequest {
    Vec3 sourcePosition;  // on the screen; rewards fly from there
    TransactionClassificationTypes classification = TransactionClassificationTypes::FromIAP;
    ProductParameters productParameters;
    bool forceMainGame = false;
    // Runs right after the grant. What it changes reaches the disk together with the rewards.
    Callback<> OnPurchaseSuccessFul;
};

// How the rewards of a product are given.
struct PurchaseGrant {
    RewardGrantingTypes grantingType = RewardGrantingTypes::DirectNoVisuals;
    Vec3 screenPosition;
    bool forceMainGame = false;
    bool forceGiveOnlyGlobalRewards = false;  // the event in which it was bought is over
};

// The game's one door to the platform's store: prices, purchases, what the player owns, and subscriptions.
class IAPService : public Living {
public:
    static constexpr const char* NO_PRICE = "–";

    bool StoreAvailable() const;
    Task<> WaitForInitialized();  // until the store is there, or the game must do without

    const std::vector<const IAPData*>& AllIAPData() const;
    const IAPData* FindIAPData(std::string_view name) const;  // null for an unknown one

    // These wait for the store's set-up. A price that it cannot give is NO_PRICE, or none.
    Task<std::string> GetIAPPriceString(std::string productId);
    Task<std::optional<float>> GetIAPPrice(std::string productId);
    bool HasPurchasedIAP(const IAPData& iapData) const;  // and still owns it; never true of consumables

    // True when it was paid and granted. The purchase goes on if the task is ended; a second one meanwhile is refused.
    Task<bool> PurchaseItem(const IAPData& iapData, PurchaseRequest request);
    bool IsPurchasing() const;

    // Gives a product's rewards without the store. The caller saves.
    void GrantIAP(const IAPData& iapData, const PurchaseGrant& grant);
    bool IsAdFreeIAP(const IAPData& iapData) const;

    // Null when the player owns none.
    const IAPData* HasPurchasedAdFreeIAP() const;
    const IAPData* HasPurchasedSubscription() const;
    SubscriptionInformation GetSubscriptionInformation(const IAPData& iapData) const;
    std::string GetSubscriptionStatus() const;  // "Unsubscribed", or like "Cancelled|its_id"
    int PendingSubscriptionRewards() const;     // payouts that are due
    bool CollectPendingRewards();               // on the reward screen; false when there are none
    Task<> RestorePurchases();
};
