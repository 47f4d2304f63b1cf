#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardData.h"

class Preferences;
struct IAPData;
struct StorePurchaseResult;

// A purchase in the store. It is saved before the store is asked, and removed when the purchase has ended, paid or not.
struct IAPPurchaseEvent {
    std::string IapID;        // the name of its IAPData
    DateTime TimeOfPurchase;  // the store's order is never earlier
    std::string LTEID{};      // the event for which the product was bought
    TransactionClassificationTypes TransactionClassificationType{};
    struct ProductParameters ProductParameters{};
    bool MarkToRemove = false;
    std::optional<std::string> Validated{};  // set once the store has confirmed the purchase and analytics know
    static constexpr const char* ValidatedMark = "Validated";
    bool IsValidated() const { return Validated == ValidatedMark; }
    void Report(const IAPData& iapData, const StorePurchaseResult& result) const;  // to analytics
    FIELDS(IapID, TimeOfPurchase, LTEID, TransactionClassificationType, ProductParameters, MarkToRemove, Validated)
};

struct IAPGrantEvent {
    std::string ProductId;
    RewardGrantingTypes GrantingType{};
    bool ForceMainGame = false;
    std::vector<RewardHolder> Rewards;  // stored as the text "RewardData"
    std::string DeliveryId{};           // in place of an order's id, which a grant does not have
    FIELDS(ProductId, GrantingType, ForceMainGame, DeliveryId)
};

// A subscription has expired.
struct IAPRevokeEvent {
    std::string ProductId;
    FIELDS(ProductId)
};

struct IAPQueuedEvent {
    std::variant<IAPPurchaseEvent, IAPGrantEvent, IAPRevokeEvent> Data;  // its index is the stored "Type"
    bool IsFromThisRun = true;                                           // added since the program was started
    bool IsInWork = false;                                               // being handled, so nobody else may handle it

    std::string ToString() const;
};

// Purchases, grants and expired subscriptions that the game has not finished with yet. The queue lies in the
// preferences, and every change is written at once.
class PendingPurchaseQueue : public LivingObject {
public:
    static constexpr const char* PENDING_EVENTS = "PendingPurchase";
    static constexpr const char* UNREADABLE_COPY = "PendingPurchase_Unreadable";
    using Entry = std::shared_ptr<IAPQueuedEvent>;

    PendingPurchaseQueue();  // loads the entries that can be read

    const std::vector<Entry>& Entries() const { return _entries; }
    Entry Add(IAPQueuedEvent event);
    void Remove(const Entry& entry);
    void SavePendingEvents();

private:
    Inject<Preferences> _preferences;
    std::vector<Entry> _entries;
};
