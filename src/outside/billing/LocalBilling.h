#pragma once
#include "engine/base/scope.h"
#include "outside/billing/OrderBook.h"

class LocalBackend;
class LocalWebsite;
class MockPlatformDialog;
struct ProgramOptions;

// Stands in for the platform's store, and takes play money in a MockPlatformDialog. The orders lie in the folder
// "store" of the player's data, and stay when the save is deleted. A subscription renews until it is cancelled on the
// page "subscriptions". All times are those of the local backend's clock.
class LocalBilling : public LivingObject, public IBilling {
public:
    enum Choice { Pay, Cancel, LetItFail };  // the buttons of the dialog in which the player pays

    LocalBilling();

    Task<std::optional<std::vector<StoreProductListing>>> SetUp(StoreSetupRequest request) override;
    Task<StorePurchaseResult> Buy(std::string productId) override;
    void Confirm(const std::string& orderId) override;
    bool Owns(std::string_view productId) const override;
    StoreSubscription SubscriptionOf(std::string_view productId) const override;
    const StoreOrderRecord* LatestUnconsumedOrder(std::string_view productId) const override;
    bool NeedsExplicitRestore() const override { return true; }
    Task<> Restore() override;

    // These functions are for the web shop, which sells the same products on a similar page.
    const StoreProductListing* Listing(std::string_view productId) const;  // null if the store does not sell it
    Task<Choice> AskForPayment(std::string seller, StoreProductListing product);

    // These functions imitate what happens to orders outside the game, and show the result.
    void OrderElsewhere(const std::string& productId);
    void SetRenewing(const std::string& productId, bool renews);
    int OpenOrderCount() const;
    const OrderBook& Orders() const { return _orders.value(); }

    // With these members, tests and testers make the store misbehave.
    struct {
        bool IsUnavailable = false;
        int SetUpsThatThrow = 0;
        bool Declines = false;            // no payment succeeds, whatever the player presses
        bool ThrowsAfterPayment = false;  // Buy throws after the payment; while this is set, no order is found
        bool DoublesReceipts = false;     // an order that Buy returns also comes as an unrequested order
        double Delay = 0;                 // seconds until an answer
    } Faults;

private:
    const StoreOrderRecord& Book(const StoreProductListing& product);
    Task<> WatchExpiries();
    Task<> ShowSubscriptionPage(std::string address);
    Task<> SimulateDelay();

    Inject<LocalBackend> _backend;
    Inject<MockPlatformDialog> _dialog;
    Inject<LocalWebsite> _website;
    Inject<ProgramOptions> _options;
    StoreSetupRequest _setup;
    std::optional<OrderBook> _orders;  // empty until the store is set up
    Task<> _expiryWatch;
};
