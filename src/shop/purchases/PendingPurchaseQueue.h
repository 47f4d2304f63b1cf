#pragma once
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/time/DateTime.h"
#include "engine/base/scope.h"
#include "rewards/api/RewardData.h"

class Preferences;
struct IAPData;
struct StoreAnswer;

// Written before the store is asked, and dropped when the purchase has ended one way or the other.
struct IAPPurchaseEvent {
    std::string IapID;        // the name of its IAPData
    DateTime TimeOfPurchase;  // no order of it is earlier
    std::string LTEID{};      // of the event for which it was bought
    TransactionClassificationTypes TransactionClassificationType{};
    struct ProductParameters ProductParameters{};
    bool MarkToRemove = false;
    std::optional<std::string> Validated{};  // once the store has confirmed it and analytics know
    static constexpr const char* ValidatedMark = "Validated";
    bool IsValidated() const { return Validated == ValidatedMark; }
    void Report(const IAPData& iapData, const StoreAnswer& answer) const;  // to analytics
    FIELDS(IapID, TimeOfPurchase, LTEID, TransactionClassificationType, ProductParameters, MarkToRemove, Validated)
};

struct IAPGrantEvent {
    std::string ProductId;
    RewardGrantingTypes GrantingType{};
    bool ForceMainGame = false;
    std::vector<RewardHolder> Rewards;  // stored as the text "RewardData"
    std::string DeliveryId{};           // made up before it is granted, as it has no order
    FIELDS(ProductId, GrantingType, ForceMainGame, DeliveryId)
};

// A subscription has expired.
struct IAPRevokeEvent {
    std::string ProductId;
    FIELDS(ProductId)
};

struct IAPQueuedEvent {
    std::variant<IAPPurchaseEvent, IAPGrantEvent, IAPRevokeEvent> Data;  // their places are the stored "Type"
    bool IsPrimary = true;                                               // made in this run
    bool IsInWork = false;                                               // others leave it alone

    std::string ToString() const;
};

// What the store and the save have yet to agree on. It lies in the preferences, and every change is written at once.
class PendingPurchaseQueue : public Living {
public:
    static constexpr const char* PENDING_EVENTS = "PendingPurchase";
    static constexpr const char* UNREADABLE_COPY = "PendingPurchase_Unreadable";
    using Entry = std::shared_ptr<IAPQueuedEvent>;

    PendingPurchaseQueue();  // takes what can be read

    const std::vector<Entry>& Entries() const { return _entries; }
    Entry Add(IAPQueuedEvent event);
    void Remove(const Entry& entry);
    void SavePendingEvents();

private:
    Inject<Preferences> _preferences;
    std::vector<Entry> _entries;
};
