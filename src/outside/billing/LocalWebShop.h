#pragma once
#include <map>

#include "engine/base/scope.h"
#include "outside/InProcessHttpServer.h"
#include "outside/WebShop.h"

class LocalBackend;
class LocalBilling;
class LocalWebsite;

// Stands in for the web shop. Its webhook returns the URL of a payment page on LocalWebsite. After the payment, the
// item is added to the player's inventory on the local backend.
class LocalWebShop : public InProcessHttpServer, public IWebShop {
public:
    LocalWebShop();
    ~LocalWebShop() override { end(); }

    HttpClient& WebHook() override { return Client(); }

    // These members are for tests and debugging.

    enum class Fault { None, Status500, NoAnswer, BrokenAnswer, DoubledItem, DamagedItem };
    Fault NextFault = Fault::None;  // the fault to simulate in the next purchase
    double ItemDelay = 0;           // seconds between payment and delivery
    HttpRequest LastRequest;

private:
    struct Checkout {
        std::string Player, Sku, ProductId, UniqueId;
        Fault Flaw = Fault::None;
    };
    Task<HttpResponse> Serve(HttpRequest request) override;
    HttpResponse CreatePurchase(const HttpRequest& request, Fault fault);
    Task<> ShowPage(std::string address);
    Task<> Deposit(Checkout checkout);

    Inject<LocalBackend> _backend;
    Inject<LocalBilling> _store;
    Inject<LocalWebsite> _website;
    std::map<std::string, Checkout> _checkouts;  // by UniqueId
};
