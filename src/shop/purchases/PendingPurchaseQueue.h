#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardData.h"

class Preferences;
struct IAPData;
struct StorePurchaseResult;

// A purchase in the platform's store. Saved before the store is contacted, and removed once the purchase has ended,
// paid or not.
struct IAPPurchaseEvent {
    std::string IapID;        // the name of its IAPData
    DateTime TimeOfPurchase;  // the earliest possible time of the store's order
    std::string LTEID{};      // the event that the product was bought for; empty for the main game
    TransactionClassificationTypes TransactionClassificationType{};
    struct ProductParameters ProductParameters{};
    bool MarkToRemove = false;
    std::optional<std::string> Validated{};  // set to ValidatedMark once paid and reported to analytics
    static constexpr const char* ValidatedMark = "Validated";
    bool IsValidated() const { return Validated == ValidatedMark; }
    void Report(const IAPData& iapData, const StorePurchaseResult& result) const;  // reports the purchase to analytics
    FIELDS(IapID, TimeOfPurchase, LTEID, TransactionClassificationType, ProductParameters, MarkToRemove, Validated)
};

struct IAPGrantEvent {
    std::string ProductId;
    RewardGrantingTypes GrantingType{};
    bool ForceMainGame = false;
    std::vector<RewardHolder> Rewards;  // serialised separately, as the string "RewardData"
    std::string DeliveryId{};           // used like an order id, because a grant has no order
    FIELDS(ProductId, GrantingType, ForceMainGame, DeliveryId)
};

// Queued when a subscription has expired.
struct IAPRevokeEvent {
    std::string ProductId;
    FIELDS(ProductId)
};

struct IAPQueuedEvent {
    std::variant<IAPPurchaseEvent, IAPGrantEvent, IAPRevokeEvent> Data;  // the index of the variant is saved as "Type"
    bool IsFromThisRun = true;                                           // false if loaded from the preferences
    bool IsInWork = false;  // being processed; CheckAllPendingEvents skips it

    std::string ToString() const;
};

// A queue of purchases, grants and expired subscriptions that still have to be processed. It is stored in the
// preferences, and saved whenever an entry is added or removed.
class PendingPurchaseQueue : public LivingObject {
public:
    static constexpr const char* PENDING_EVENTS = "PendingPurchase";
    static constexpr const char* UNREADABLE_COPY = "PendingPurchase_Unreadable";
    using Entry = std::shared_ptr<IAPQueuedEvent>;

    PendingPurchaseQueue();  // loads the saved entries, and skips damaged ones

    const std::vector<Entry>& Entries() const { return _entries; }
    Entry Add(IAPQueuedEvent event);
    void Remove(const Entry& entry);
    void SavePendingEvents();

private:
    Inject<Preferences> _preferences;
    std::vector<Entry> _entries;
};
