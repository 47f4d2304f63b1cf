#include "outside/billing/LocalWebShop.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/canvas/texts.h"
#include "engine/platform/events.h"
#include "engine/storage/query.h"
#include "outside/LocalBackend.h"
#include "outside/billing/LocalBilling.h"
#include "outside/database/Database.h"
#include "outside/dialog/LocalWebsite.h"

static constexpr const char* paymentPage = "shop/pay";

LocalWebShop::LocalWebShop() {
    _website->Serve(paymentPage, callback([this](const std::string& address) { run(ShowPage(address)); }));
}

Task<HttpResponse> LocalWebShop::Serve(HttpRequest request) {
    LastRequest = request;
    const Fault fault = std::exchange(NextFault, Fault::None);
    co_await until([&] { return fault != Fault::NoAnswer; });
    co_return CreatePurchase(request, fault);
}

HttpResponse LocalWebShop::CreatePurchase(const HttpRequest& request, Fault fault) {
    if (fault == Fault::Status500) return Refusal(500);
    if (fault == Fault::BrokenAnswer) return {.status = 200, .body = "<html>"};
    if (request.method != HttpMethod::Post || !request.url.ends_with("/create-purchase")) return Refusal(404);
    if (!std::ranges::count(request.headers, "Content-Type: application/json")) return Refusal(415);

    Json body;
    if (std::string error; !Json::parse(request.body, body, error)) return Refusal(400);
    const Json& item = body["items"][size_t(0)];
    const Checkout checkout{.Player = body["userId"].asText(),
                            .Sku = item["sku"].asText(),
                            .ProductId = body["customData"]["productID"].asText(),
                            .UniqueId = body["customData"]["uniqueID"].asText(),
                            .Flaw = fault};
    if (checkout.Player.empty() || checkout.ProductId.empty() || checkout.UniqueId.empty() ||
        body["items"].size() != 1 || item["quantity"].asInteger() != 1 || !_store->Listing(checkout.Sku)) {
        return Refusal(400);
    }
    _checkouts[checkout.UniqueId] = checkout;
    Json answer;
    answer.set("url", format("{}{}?token={}", LocalWebsite::Site, paymentPage, urlEncode(checkout.UniqueId)));
    return {.status = 200, .body = answer.write()};
}

Task<> LocalWebShop::ShowPage(std::string address) {
    const auto open = _checkouts.extract(queryParameter(address, "token"));
    if (!open) co_return;  // the page has already been shown, or the token is unknown
    const Checkout& checkout = open.mapped();
    const auto choice =
        co_await _store->AskForPayment(Texts::current()("Sheet_WebShopTitle"), *_store->Listing(checkout.Sku));
    if (choice == LocalBilling::Pay) run(Deposit(checkout));
    // Simulate the pause and resume that a browser in front of the game would cause.
    publish(ProgramPaused{true});
    publish(ProgramPaused{false});
}

Task<> LocalWebShop::Deposit(Checkout checkout) {
    if (ItemDelay > 0) co_await realSeconds(ItemDelay);
    const std::string orderId = "WEB." + NewRecordId();
    const ItemInstance item{
        .ItemId = XsollaPlayfabItemID,
        .CustomData = {{XsollaPlayfabCustomProductKey, checkout.ProductId},
                       {XsollaPlayfabCustomSKUKey, checkout.Flaw == Fault::DamagedItem ? "" : checkout.Sku},
                       {XsollaPlayfabCustomOrderIDKey, orderId},
                       {XsollaPlayfabCustomUniqueIDKey, checkout.UniqueId}}};
    for (int copy = 0; copy < (checkout.Flaw == Fault::DoubledItem ? 2 : 1); ++copy) {
        const std::string receipt = format("{} {}", checkout.UniqueId, copy);
        if (const Answer<> answer = _backend->GrantItem(checkout.Player, receipt, item); answer.Error)
            logError("The web shop could not hand over '{}': {}", checkout.Sku, answer.Error->Report());
    }
}
