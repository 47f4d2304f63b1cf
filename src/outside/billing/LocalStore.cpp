#include "outside/billing/LocalStore.h"

#include <algorithm>
#include <chrono>

#include "engine/base/log.h"
#include "engine/canvas/texts.h"
#include "engine/platform/events.h"
#include "engine/platform/options.h"
#include "engine/storage/query.h"
#include "outside/DeviceClock.h"
#include "outside/LocalBackend.h"
#include "outside/sheet/LocalPages.h"
#include "outside/sheet/PlainSheet.h"

// Returns when a subscription's period ends. A period of months ends on the day of the month on which it began, or on
// the last day of a shorter month.
static int64_t endOfPeriod(int64_t start, const StoreListing& product) {
    using namespace std::chrono;
    constexpr int64_t ticksPerDay = 86'400 * DeviceClock::TicksPerSecond;
    constexpr sys_days firstDay = year(1) / January / 1;
    year_month_day date = year_month_day(firstDay + days(start / ticksPerDay)) + months(product.PeriodMonths);
    if (!date.ok()) date = date.year() / date.month() / last;
    return (sys_days(date) - firstDay).count() * ticksPerDay + start % ticksPerDay + product.PeriodTicks;
}

LocalStore::LocalStore() {
    _pages->Serve("subscriptions",
                  callback([this](const std::string& address) { run(ShowSubscriptionPage(address)); }));
}

Task<> LocalStore::Travel() { co_await realSeconds(Faults.Delay); }

Task<std::optional<std::vector<StoreListing>>> LocalStore::SetUp(StoreCatalogue catalogue) {
    _catalogue = std::move(catalogue);
    for (StoreListing& product : _catalogue.Products) {
        product.CurrencyCode = OrderBook::Currency;
        product.PriceText = format("<sprite name=banknote> {:.2f}", product.Price);
    }
    co_await Travel();
    if (Faults.SetUpsThatThrow > 0) {
        --Faults.SetUpsThatThrow;
        throw Error("The store could not be set up");
    }
    if (Faults.IsUnavailable) co_return std::nullopt;

    _orders.reset();  // closed first, as only one OrderBook can have the file open
    _orders.emplace(_options->data + "/store");
    for (const BookedOrder& order : _orders->All()) {
        if (order.IsOpen && !order.ExpiresAt) OnUnrequestedOrder(order);
    }
    for (BookedOrder order : _orders->All()) {
        // A clock that was ahead has ended this subscription too early. Its real end is still to be reported.
        if (order.IsOpen || order.ExpiresAt <= _backend->Now()) continue;
        order.IsOpen = true;
        _orders->Change(order);
    }
    _expiryWatch = WatchExpiries();
    co_return _catalogue.Products;
}

const StoreListing* LocalStore::Listing(std::string_view productId) const {
    const auto found = std::ranges::find(_catalogue.Products, productId, &StoreListing::Id);
    return found == _catalogue.Products.end() ? nullptr : &*found;
}

Task<LocalStore::Choice> LocalStore::AskForPayment(std::string seller, StoreListing product) {
    const Texts& texts = Texts::current();
    _catalogue.Translate(product);
    const std::string renewal = product.Type == ProductType::Subscription ? texts("Sheet_Renews") + "\n" : "";
    SheetPage page{.Title = seller,
                   .Subject = product.Title + "\n" + product.PriceText,
                   .Text = renewal + texts("Sheet_PlayMoney"),
                   .Buttons = {texts("Sheet_Pay"), texts("Sheet_Cancel")},
                   .Aside = texts("Sheet_LetItFail")};
    Choice choice = Choice(co_await _sheet->Ask(page));
    if (choice == Pay && Faults.Declines) choice = LetItFail;
    if (choice == LetItFail) {
        SheetPage failure{.Title = seller,
                          .Subject = texts("Sheet_PaymentFailed"),
                          .Text = texts("Sheet_PlayMoney"),
                          .Buttons = {texts("Sheet_Back")}};
        co_await _sheet->Ask(std::move(failure));
    }
    co_return choice;
}

Task<StoreAnswer> LocalStore::Buy(std::string productId) {
    co_await Travel();
    const StoreListing* listed = _orders ? Listing(productId) : nullptr;
    if (!listed) co_return StoreAnswer{.Error = _orders ? "ProductUnavailable" : "StoreUnavailable"};
    if (Owns(productId)) co_return StoreAnswer{.Error = "AlreadyOwned"};
    const StoreListing product = *listed;
    const Choice choice = co_await AskForPayment(Texts::current()("Sheet_StoreTitle"), product);
    if (choice != Pay) co_return StoreAnswer{.Error = choice == Cancel ? "UserCancelled" : "PaymentDeclined"};

    const StoreOrder order = Book(product);
    co_await Travel();
    if (Faults.ThrowsAfterPayment) throw Error("The connection to the store broke off");
    if (Faults.DoublesReceipts) OnUnrequestedOrder(order);
    co_return StoreAnswer{.Order = order};
}

// Books an order at a whole second, as saves hold the periods of a subscription in whole seconds.
const BookedOrder& LocalStore::Book(const StoreListing& product) {
    const int64_t now = _backend->Now();
    return _orders->Add(product.Id, now - now % DeviceClock::TicksPerSecond, product.Type == ProductType::Consumable);
}

void LocalStore::OrderElsewhere(const std::string& productId) {
    const StoreListing* product = _orders ? Listing(productId) : nullptr;
    if (!product) throw Error("The store does not sell '{}'", productId);
    OnUnrequestedOrder(Book(*product));
}

void LocalStore::Confirm(const std::string& orderId) {
    if (!_orders) return;
    const auto found = std::ranges::find(_orders->All(), orderId, &BookedOrder::OrderId);
    if (found == _orders->All().end() || !found->IsOpen || found->ExpiresAt) return;
    BookedOrder confirmed = *found;
    confirmed.IsOpen = false;
    _orders->Change(confirmed);
}

int LocalStore::OpenOrders() const {
    return _orders ? int(std::ranges::count(_orders->All(), true, &BookedOrder::IsOpen)) : 0;
}

const BookedOrder* LocalStore::CompletedPurchase(std::string_view productId) const {
    const BookedOrder* order = _orders && !Faults.ThrowsAfterPayment ? _orders->Latest(productId) : nullptr;
    const StoreListing* product = order ? Listing(productId) : nullptr;
    const bool isUsedUp = product && product->Type == ProductType::Consumable && !order->IsOpen;
    return isUsedUp ? nullptr : order;
}

bool LocalStore::Owns(std::string_view productId) const {
    const BookedOrder* order = CompletedPurchase(productId);
    const StoreListing* product = order ? Listing(productId) : nullptr;
    if (!product || product->Type == ProductType::Consumable) return false;
    return !order->ExpiresAt || _backend->Now() < order->ExpiresAt;
}

StoreSubscription LocalStore::SubscriptionOf(std::string_view productId) const {
    const BookedOrder* order = CompletedPurchase(productId);
    const StoreListing* product = order ? Listing(productId) : nullptr;
    if (!product || product->Type != ProductType::Subscription) return {};
    const int64_t now = _backend->Now();
    if (order->ExpiresAt)
        return {now < order->ExpiresAt ? SubscriptionState::Cancelled : SubscriptionState::Expired, order->ExpiresAt};
    int64_t end = endOfPeriod(order->Time, *product);
    while (end <= now && end > order->Time) end = endOfPeriod(end, *product);
    return {SubscriptionState::Subscribed, end};
}

Task<> LocalStore::Restore() { return Travel(); }  // there is nothing to restore, as no order is forgotten

void LocalStore::SetRenewing(const std::string& productId, bool renews) {
    const StoreSubscription before = SubscriptionOf(productId);
    if (before.State != (renews ? SubscriptionState::Cancelled : SubscriptionState::Subscribed)) return;
    BookedOrder order = *_orders->Latest(productId);
    order.ExpiresAt = renews ? 0 : before.PeriodEnd;
    order.IsOpen = !renews;
    _orders->Change(order);
    OnSubscriptionChanged(productId, before.State);
    _expiryWatch = WatchExpiries();
}

Task<> LocalStore::WatchExpiries() {
    const auto isToExpire = [](const BookedOrder& order) { return order.IsOpen && order.ExpiresAt; };
    while (std::ranges::any_of(_orders->All(), isToExpire)) {
        for (const BookedOrder& order : _orders->All()) {
            if (!isToExpire(order) || _backend->Now() < order.ExpiresAt) continue;
            OnSubscriptionChanged(order.ProductId, SubscriptionState::Cancelled);
            BookedOrder reported = order;
            reported.IsOpen = false;
            _orders->Change(reported);
        }
        co_await realSeconds(0.5);
    }
}

Task<> LocalStore::ShowSubscriptionPage(std::string address) {
    const Texts& texts = Texts::current();
    const std::string productId = valueInQuery(address, "sku");
    const SubscriptionState state = SubscriptionOf(productId).State;
    const bool isCancelled = state == SubscriptionState::Cancelled;
    const bool runs = isCancelled || state == SubscriptionState::Subscribed;

    SheetPage page{.Title = texts("Sheet_StoreTitle"), .Text = texts("Sheet_NoSubscription")};
    if (runs) {
        StoreListing product = *Listing(productId);
        _catalogue.Translate(product);
        page.Subject = product.Title + "\n" + product.PriceText;
        page.Text = texts(isCancelled ? "Sheet_Ends" : "Sheet_Renews");
        page.Buttons = {texts(isCancelled ? "Sheet_Resubscribe" : "Sheet_Unsubscribe")};
    }
    page.Text += "\n" + texts("Sheet_PlayMoney");
    page.Buttons.push_back(texts("Sheet_Back"));
    if (co_await _sheet->Ask(std::move(page)) == 0 && runs) SetRenewing(productId, isCancelled);
    publish(ProgramFocused{true});
}
