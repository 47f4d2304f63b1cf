#pragma once
#include "core/application/FromLevel.h"
#include "engine/base/task.h"
#include "shop/api/Subscriptions.h"
#include "shop/purchases/PendingPurchaseQueue.h"
#include "shop/purchases/PurchasedRewards.h"

class ActiveCampaign;
class ConfigService;
class GameStateService;
class ILTEService;
class IPurchaseAnalytics;
class IRewardGrantingService;
class NetworkCheck;
class PlatformStore;
class PurchaseDelivery;
class SDKLauncher;
class SubscriptionService;
struct IAPData;
struct IAPProduct;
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

// The game's one door to the platform's store: prices, purchases, and whether the player owns a product. An order
// comes as the answer to a purchase, from the queue of those that were interrupted, or unasked from the store; Deliver
// brings all three to the player.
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

    // Gives a product without the store. The caller saves.
    void GrantIAP(const IAPData& iapData, const PurchaseGrant& grant);
    bool CanGrant() const;   // all of a level is there
    Event<> OnReadyToGrant;  // at each level's start, and when the store comes late; what was interrupted is granted

    // The queue; see IAPServiceQueue.cpp.
    PendingPurchaseQueue& PendingEvents() { return _pendingEvents; }
    void CheckAllPendingEvents();

private:
    using Entry = PendingPurchaseQueue::Entry;

    Task<> OnLevelLoaded();
    Task<> SetUpStore();
    void Translate(StoreListing& product);
    const IAPData* FindByProductId(std::string_view productId) const;
    Task<bool> RunPurchase(const IAPData* iapData, PurchaseRequest request);
    Task<bool> AwaitPurchase(bool isRefused);
    Task<> Deliver(const IAPData* iapData, StoreOrder order, Entry entry, PurchaseGrant grant,
                   Callback<> onGranted = {});
    bool MustWaitForItsEvent(const IAPPurchaseEvent& purchase, const IAPData& iapData) const;
    bool IsFromRunningEvent(const IAPPurchaseEvent& purchase) const;
    void ReportOnce(const IAPData& iapData, IAPPurchaseEvent& purchase, const StoreOrder& order);
    void ReportTransaction(const IAPData& iapData, const IAPPurchaseEvent& purchase, const StoreAnswer& answer) const;
    Task<> ConfirmOnceSaved(std::string orderId, Entry entry);
    void OnNonRequestedPurchase(const IAPProduct* product, const StoreOrder& order);
    Task<> GrantExternalPurchaseWhenReady(const IAPData* iapData, StoreOrder order);
    bool IsPlayerIdle();
    bool IsPlayerFree();
    Task<> LookAgain();
    Task<> SyncPurchases();
    void CatchUpWithTheStore();
    bool IsAdFreeIAP(const IAPData& iapData) const;

    void Process(const Entry& entry, IAPPurchaseEvent& purchase);
    void Process(const Entry& entry, IAPGrantEvent& grant);
    void Process(const Entry& entry, const IAPRevokeEvent& revoke);
    const StoreOrder* FindPendingOrder(IAPPurchaseEvent& purchase, const IAPData& iapData) const;
    bool IsAwaitedByTheQueue(const std::string& iapID, const StoreOrder& order) const;
    void OnSubscriptionUpdated(const IAPProduct& product, const SubscriptionInformation& information,
                               SubscriptionState previous);
    void Revoke(const IAPData& iapData);

    Inject<ConfigService> _configService;
    Inject<Preferences> _preferences;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<GameStateService> _gameStateService;
    Inject<NetworkCheck> _networkCheck;
    Inject<SDKLauncher> _sdkLauncher;
    Inject<IPurchaseAnalytics> _purchaseAnalytics;
    Inject<PlatformStore> _store;
    Inject<PurchaseDelivery> _delivery;
    Inject<SubscriptionService> _subscriptions;
    FromLevel<IRewardGrantingService> _rewardGrantingService;
    Ref<IRewardGrantingService> _loadedLevel;  // the same, once all of its level is ready
    FromLevel<ILTEService> _lteService;
    const IAPSettings& _iapSettings;
    std::vector<const IAPData*> _allIapData;
    PendingPurchaseQueue _pendingEvents{*_preferences};
    Task<> _setUp;
    Task<bool> _purchase;  // the last one
    Task<> _lookingAgain;
    Seconds _patience;  // with the set-up
};

// Registers it with what it is made of.
void InstallPurchases(Scope& scope);
