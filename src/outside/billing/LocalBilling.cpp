#include "outside/billing/LocalBilling.h"

#include <algorithm>
#include <chrono>

#include "engine/base/log.h"
#include "engine/canvas/texts.h"
#include "engine/platform/events.h"
#include "engine/platform/options.h"
#include "engine/storage/query.h"
#include "outside/DeviceClock.h"
#include "outside/LocalBackend.h"
#include "outside/dialog/LocalWebsite.h"
#include "outside/dialog/MockPlatformDialog.h"

// Returns the end of a subscription period that starts at `start`. A monthly period ends on the same day of the month,
// or on the last day of a shorter month.
static int64_t endOfPeriod(int64_t start, const StoreProductListing& product) {
    using namespace std::chrono;
    constexpr int64_t ticksPerDay = 86'400 * DeviceClock::TicksPerSecond;
    constexpr sys_days firstDay = year(1) / January / 1;
    year_month_day date = year_month_day(firstDay + days(start / ticksPerDay)) + months(product.PeriodMonths);
    if (!date.ok()) date = date.year() / date.month() / last;
    return (sys_days(date) - firstDay).count() * ticksPerDay + start % ticksPerDay + product.PeriodTicks;
}

LocalBilling::LocalBilling() {
    _website->Serve("subscriptions",
                    callback([this](const std::string& address) { run(ShowSubscriptionPage(address)); }));
}

Task<> LocalBilling::SimulateDelay() { co_await realSeconds(Faults.Delay); }

Task<std::optional<std::vector<StoreProductListing>>> LocalBilling::SetUp(StoreSetupRequest request) {
    _setup = std::move(request);
    for (StoreProductListing& product : _setup.Products) {
        product.CurrencyCode = OrderBook::Currency;
        product.PriceText = format("<sprite name=banknote> {:.2f}", product.Price);
    }
    co_await SimulateDelay();
    if (Faults.SetUpsThatThrow > 0) {
        --Faults.SetUpsThatThrow;
        throw Error("The store could not be set up");
    }
    if (Faults.IsUnavailable) co_return std::nullopt;

    _orders.reset();  // closed first, because only one OrderBook can have the file open
    _orders.emplace(_options->data + "/store");
    for (const StoreOrderRecord& order : _orders->All()) {
        if (order.IsOpen && !order.ExpiresAt) OnUnrequestedOrder(order);
    }
    for (StoreOrderRecord order : _orders->All()) {
        // If the clock was ahead, a subscription may have been reported as expired too early. Reopen its order, so that
        // the real expiry is reported too.
        if (order.IsOpen || order.ExpiresAt <= _backend->Now()) continue;
        order.IsOpen = true;
        _orders->Change(order);
    }
    _expiryWatch = WatchExpiries();
    co_return _setup.Products;
}

const StoreProductListing* LocalBilling::Listing(std::string_view productId) const {
    const auto found = std::ranges::find(_setup.Products, productId, &StoreProductListing::Id);
    return found == _setup.Products.end() ? nullptr : &*found;
}

Task<LocalBilling::Choice> LocalBilling::AskForPayment(std::string seller, StoreProductListing product) {
    const Texts& texts = Texts::current();
    _setup.Translate(product);
    const std::string renewal = product.Type == ProductType::Subscription ? texts("Sheet_Renews") + "\n" : "";
    DialogContent content{.Title = seller,
                          .Subject = product.Title + "\n" + product.PriceText,
                          .Text = renewal + texts("Sheet_PlayMoney"),
                          .Buttons = {texts("Sheet_Pay"), texts("Sheet_Cancel")},
                          .Aside = texts("Sheet_LetItFail")};
    const Choice choice = Choice(co_await _dialog->Ask(content));
    if (choice == LetItFail) {
        DialogContent failure{.Title = seller,
                              .Subject = texts("Sheet_PaymentFailed"),
                              .Text = texts("Sheet_PlayMoney"),
                              .Buttons = {texts("Sheet_Back")}};
        co_await _dialog->Ask(std::move(failure));
    }
    co_return choice;
}

Task<StorePurchaseResult> LocalBilling::Buy(std::string productId) {
    co_await SimulateDelay();
    const StoreProductListing* listed = _orders ? Listing(productId) : nullptr;
    if (!listed) co_return StorePurchaseResult{.Error = _orders ? "ProductUnavailable" : "StoreUnavailable"};
    if (Owns(productId)) co_return StorePurchaseResult{.Error = "AlreadyOwned"};
    const StoreProductListing product = *listed;
    const Choice choice = co_await AskForPayment(Texts::current()("Sheet_StoreTitle"), product);
    if (choice != Pay) co_return StorePurchaseResult{.Error = choice == Cancel ? "UserCancelled" : "PaymentDeclined"};

    const StoreOrder order = Book(product);
    co_await SimulateDelay();
    if (Faults.ThrowsAfterPayment) throw Error("The connection to the store broke off");
    if (Faults.DoublesReceipts) OnUnrequestedOrder(order);
    co_return StorePurchaseResult{.Order = order};
}

// Adds an order. Its time is rounded down to a whole second, the precision of the subscription dates in the save.
const StoreOrderRecord& LocalBilling::Book(const StoreProductListing& product) {
    const int64_t now = _backend->Now();
    return _orders->Add(product.Id, now - now % DeviceClock::TicksPerSecond, product.Type == ProductType::Consumable);
}

void LocalBilling::OrderElsewhere(const std::string& productId) {
    const StoreProductListing* product = _orders ? Listing(productId) : nullptr;
    if (!product) throw Error("The store does not sell '{}'", productId);
    OnUnrequestedOrder(Book(*product));
}

void LocalBilling::Confirm(const std::string& orderId) {
    if (!_orders) return;
    const auto found = std::ranges::find(_orders->All(), orderId, &StoreOrderRecord::OrderId);
    if (found == _orders->All().end() || !found->IsOpen || found->ExpiresAt) return;
    StoreOrderRecord confirmed = *found;
    confirmed.IsOpen = false;
    _orders->Change(confirmed);
}

int LocalBilling::OpenOrderCount() const {
    return _orders ? int(std::ranges::count(_orders->All(), true, &StoreOrderRecord::IsOpen)) : 0;
}

const StoreOrderRecord* LocalBilling::LatestUnconsumedOrder(std::string_view productId) const {
    const StoreOrderRecord* order = _orders && !Faults.ThrowsAfterPayment ? _orders->Latest(productId) : nullptr;
    const StoreProductListing* product = order ? Listing(productId) : nullptr;
    const bool isUsedUp = product && product->Type == ProductType::Consumable && !order->IsOpen;
    return isUsedUp ? nullptr : order;
}

bool LocalBilling::Owns(std::string_view productId) const {
    const StoreOrderRecord* order = LatestUnconsumedOrder(productId);
    const StoreProductListing* product = order ? Listing(productId) : nullptr;
    if (!product || product->Type == ProductType::Consumable) return false;
    return !order->ExpiresAt || _backend->Now() < order->ExpiresAt;
}

StoreSubscription LocalBilling::SubscriptionOf(std::string_view productId) const {
    const StoreOrderRecord* order = LatestUnconsumedOrder(productId);
    const StoreProductListing* product = order ? Listing(productId) : nullptr;
    if (!product || product->Type != ProductType::Subscription) return {};
    const int64_t now = _backend->Now();
    if (order->ExpiresAt)
        return {now < order->ExpiresAt ? SubscriptionState::Cancelled : SubscriptionState::Expired, order->ExpiresAt};
    int64_t end = endOfPeriod(order->Time, *product);
    while (end <= now && end > order->Time) end = endOfPeriod(end, *product);
    return {SubscriptionState::Subscribed, end};
}

Task<> LocalBilling::Restore() { return SimulateDelay(); }  // nothing to restore: the order book keeps all orders

void LocalBilling::SetRenewing(const std::string& productId, bool renews) {
    const StoreSubscription before = SubscriptionOf(productId);
    if (before.State != (renews ? SubscriptionState::Cancelled : SubscriptionState::Subscribed)) return;
    StoreOrderRecord order = *_orders->Latest(productId);
    order.ExpiresAt = renews ? 0 : before.PeriodEnd;
    order.IsOpen = !renews;
    _orders->Change(order);
    OnSubscriptionChanged(productId, before.State);
    _expiryWatch = WatchExpiries();
}

Task<> LocalBilling::WatchExpiries() {
    const auto isToExpire = [](const StoreOrderRecord& order) { return order.IsOpen && order.ExpiresAt; };
    while (std::ranges::any_of(_orders->All(), isToExpire)) {
        for (const StoreOrderRecord& order : _orders->All()) {
            if (!isToExpire(order) || _backend->Now() < order.ExpiresAt) continue;
            OnSubscriptionChanged(order.ProductId, SubscriptionState::Cancelled);
            StoreOrderRecord reported = order;
            reported.IsOpen = false;
            _orders->Change(reported);
        }
        co_await realSeconds(0.5);
    }
}

Task<> LocalBilling::ShowSubscriptionPage(std::string address) {
    const Texts& texts = Texts::current();
    const std::string productId = queryParameter(address, "sku");
    const SubscriptionState state = SubscriptionOf(productId).State;
    const bool isCancelled = state == SubscriptionState::Cancelled;
    const bool runs = isCancelled || state == SubscriptionState::Subscribed;

    DialogContent content{.Title = texts("Sheet_StoreTitle"), .Text = texts("Sheet_NoSubscription")};
    if (runs) {
        StoreProductListing product = *Listing(productId);
        _setup.Translate(product);
        content.Subject = product.Title + "\n" + product.PriceText;
        content.Text = texts(isCancelled ? "Sheet_Ends" : "Sheet_Renews");
        content.Buttons = {texts(isCancelled ? "Sheet_Resubscribe" : "Sheet_Unsubscribe")};
    }
    content.Text += "\n" + texts("Sheet_PlayMoney");
    content.Buttons.push_back(texts("Sheet_Back"));
    if (co_await _dialog->Ask(std::move(content)) == 0 && runs) SetRenewing(productId, isCancelled);
    publish(ProgramFocused{true});
}
