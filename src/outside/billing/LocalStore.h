#pragma once
#include "engine/base/scope.h"
#include "outside/billing/OrderBook.h"

class LocalBackend;
class LocalPages;
class PlainSheet;
struct ProgramOptions;

// Stands in for the platform's store, and takes play money on the plain sheet. The orders lie in the folder "store" of
// the player's data, and stay when the save is deleted. A subscription renews until it is cancelled on the page
// "subscriptions". All times are those of the local backend's clock.
class LocalStore : public Living, public IBilling {
public:
    enum Choice { Pay, Cancel, LetItFail };  // the buttons of the page on which the player pays

    LocalStore();

    Task<std::optional<std::vector<StoreListing>>> SetUp(StoreCatalogue catalogue) override;
    Task<StoreAnswer> Buy(std::string productId) override;
    void Confirm(const std::string& orderId) override;
    bool Owns(std::string_view productId) const override;
    StoreSubscription SubscriptionOf(std::string_view productId) const override;
    const BookedOrder* CompletedPurchase(std::string_view productId) const override;
    bool NeedsExplicitRestore() const override { return true; }
    Task<> Restore() override;

    // These functions are for the web shop, which sells the same products on a similar page.
    const StoreListing* Listing(std::string_view productId) const;  // null if the store does not sell it
    Task<Choice> AskForPayment(std::string seller, StoreListing product);

    // These functions imitate what happens to orders outside the game, and show the result.
    void OrderElsewhere(const std::string& productId);
    void SetRenewing(const std::string& productId, bool renews);
    int OpenOrders() const;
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
    const BookedOrder& Book(const StoreListing& product);
    Task<> WatchExpiries();
    Task<> ShowSubscriptionPage(std::string address);
    Task<> Travel();

    Inject<LocalBackend> _backend;
    Inject<PlainSheet> _sheet;
    Inject<LocalPages> _pages;
    Inject<ProgramOptions> _options;
    StoreCatalogue _catalogue;
    std::optional<OrderBook> _orders;  // empty until the store is set up
    Task<> _expiryWatch;
};
