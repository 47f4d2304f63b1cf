#pragma once
#include "core/application/FromLevel.h"
#include "engine/base/task.h"
#include "rewards/api/RewardResults.h"
#include "shop/api/Subscriptions.h"
#include "shop/purchases/PendingPurchaseQueue.h"

class ConfigService;
class GameStateService;
class ILTEService;
class IPlayerDataService;
class IPurchaseAnalytics;
class IRewardGrantingService;
class NetworkCheck;
class PlatformStore;
class PurchaseDelivery;
class SDKLauncher;
struct IAPData;
struct IAPProduct;
struct IAPSaveData;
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

// The game's one door to the platform's store: prices, purchases, what the player owns, and subscriptions. An order
// comes as the answer to a purchase, from the queue of those that a kill has interrupted, or unasked from the store;
// all three go through PurchaseDelivery.
class IAPService : public Living {
public:
    static constexpr const char* NO_PRICE = "–";

    IAPService();

    bool StoreAvailable() const;
    Task<> WaitForInitialized();  // until the store is there, or the game must do without
    static DateTime ServerTime();

    const std::vector<const IAPData*>& AllIAPData() const { return _allIapData; }
    const IAPData* FindIAPData(std::string_view name) const;  // null for an unknown one

    // These wait for the store's set-up. A price that it cannot give is NO_PRICE, or none.
    Task<std::string> GetIAPPriceString(std::string productId);
    Task<std::optional<float>> GetIAPPrice(std::string productId);
    bool HasPurchasedIAP(const IAPData& iapData) const;  // and still owns it; never true of consumables

    // True when it was paid and granted. The purchase goes on if the task is ended; a second one meanwhile is refused.
    Task<bool> PurchaseItem(const IAPData& iapData, PurchaseRequest request);
    bool IsPurchasing() const { return _purchase.running(); }

    // Give rewards without the store. The caller saves.
    void GrantIAP(const IAPData& iapData, const PurchaseGrant& grant);
    void GrantRewards(const std::vector<std::shared_ptr<const RewardData>>& rewards, const std::string& sourceProductId,
                      const PurchaseGrant& grant);
    static bool CheckIfGlobalReward(const RewardResults& results);  // it does not belong to an event's campaign
    bool IsAdFreeIAP(const IAPData& iapData) const;

    // The queue; see IAPServiceQueue.cpp.
    PendingPurchaseQueue& PendingEvents() { return _pendingEvents; }
    void CheckAllPendingEvents();

    // What lasts; see IAPServiceSubscriptions.cpp. The products are null when the player owns none.
    bool SellsAdFreeSubscription() const;
    const IAPData* HasPurchasedAdFreeIAP() const;
    const IAPData* HasPurchasedSubscription() const;
    SubscriptionInformation GetSubscriptionInformation(const IAPData& iapData) const;
    std::string GetSubscriptionStatus() const;  // "Unsubscribed", or like "Cancelled|its_id"
    int PendingSubscriptionRewards() const { return DuePayouts().Count; }
    bool CollectPendingRewards();  // on the reward screen; false when there are none
    void RefreshSubscriptionChecks() { _subscriptionWatch = WatchSubscription(); }
    Task<> RestorePurchases();

private:
    using Entry = PendingPurchaseQueue::Entry;
    struct Payouts {
        int Count = 0;
        DateTime LastPayout;  // the start of the last period among them
    };

    Task<> OnLevelLoaded();
    Task<> SetUpStore();
    void TranslateTitle(const std::string& productId, std::string& title);
    const IAPData* FindByProductId(std::string_view productId) const;
    Task<bool> RunPurchase(const IAPData* iapData, PurchaseRequest request);
    Task<bool> AwaitPurchase(bool isRefused);
    Task<bool> Deliver(const IAPData* iapData, PurchaseRequest request, Entry entry, StoreAnswer answer);
    void ReportTransaction(const IAPData& iapData, const IAPPurchaseEvent& purchase, const StoreAnswer& answer) const;
    Task<> ConfirmOnceSaved(std::string orderId, Entry entry);
    void OnNonRequestedPurchase(const IAPProduct* product, const StoreOrder& order);
    Task<> GrantExternalPurchaseWhenReady(const IAPData* iapData, StoreOrder order);
    bool IsReadyForExternalGrant();
    Task<> SyncPurchases();
    bool CanGrant() const;

    void Process(const Entry& entry, IAPPurchaseEvent& purchase);
    void Process(const Entry& entry, IAPGrantEvent& grant);
    void Process(const Entry& entry, const IAPRevokeEvent& revoke);
    const StoreOrder* FindPendingOrder(IAPPurchaseEvent& purchase, const IAPData& iapData) const;
    bool TryDeliver(IAPPurchaseEvent& purchase, const IAPData& iapData, const StoreOrder& order);
    bool IsAwaitedByTheQueue(const std::string& iapID, const StoreOrder& order) const;

    void RecordAdFreePurchase(const IAPData& iapData, int index);
    Payouts DuePayouts() const;
    Task<> WatchSubscription();
    void OnSubscriptionUpdated(const IAPProduct& product, const SubscriptionInformation& information);
    void Revoke(const IAPData& iapData);
    void CatchUpWithTheStore();
    void TryRestoreAdFreeIAP();
    void TryRestoreAndroidPetOutfitIAPs();
    void Restore(const IAPData& iapData);

    Inject<ConfigService> _configService;
    Inject<Preferences> _preferences;
    Inject<IPlayerDataService> _playerDataService;
    Inject<GameStateService> _gameStateService;
    Inject<NetworkCheck> _networkCheck;
    Inject<SDKLauncher> _sdkLauncher;
    Inject<IPurchaseAnalytics> _purchaseAnalytics;
    Inject<PlatformStore> _store;
    Inject<PurchaseDelivery> _delivery;
    FromLevel<IRewardGrantingService> _rewardGrantingService;
    Ref<IRewardGrantingService> _loadedLevel;  // the same, once all of its level is ready
    FromLevel<ILTEService> _lteService;
    const IAPSettings& _iapSettings;
    std::vector<const IAPData*> _allIapData;
    PendingPurchaseQueue _pendingEvents{*_preferences};
    IAPSaveData* _iapSaveData = nullptr;  // from the first level on
    Task<> _setUp, _subscriptionWatch;
    Task<bool> _purchase;  // the last one
    Seconds _patience;     // with the set-up
};

// Registers it with what it is made of.
void InstallPurchases(Scope& scope);
