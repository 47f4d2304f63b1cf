#include "shop/purchases/PlatformStore.h"

#include <utility>

#include "analytics/api/AnalyticsInitialized.h"
#include "analytics/api/SDKLauncher.h"
#include "core/util/NetworkCheck.h"
#include "engine/base/log.h"
#include "shop/purchases/IAPData.h"

static constexpr int setUpAttempts = 11;

static StoreProductListing listingOf(const IAPProduct& product) {
    DurationISO8601 fixed = product.subscriptionPeriod;
    const int months = 12 * std::exchange(fixed.Years, 0) + std::exchange(fixed.Months, 0);
    return {.Id = product.GetProductIdForPlatform(),
            .Type = product.productType,
            .Price = product.metaData.price,
            .PeriodMonths = months,
            .PeriodTicks = (DateTime() + fixed).Ticks(),
            .Title = product.metaData.title,
            .Description = product.metaData.description};
}

// Subscribes here because both events can already be raised during SetUp.
PlatformStore::PlatformStore() {
    on(_billing->OnUnrequestedOrder,
       [this](const StoreOrder& order) { OnNonRequestedPurchase(FindOffered(order.ProductId), order); });
    on(_billing->OnSubscriptionChanged, [this](const std::string& id, SubscriptionState previous) {
        if (const IAPProduct* product = FindOffered(id))
            OnSubscriptionUpdated(*product, GetSubscriptionInformation(*product), previous);
    });
}

Task<bool> PlatformStore::SetUpWithRetries(ProductCatalogue* catalogue, Callback<StoreProductListing&> translate) {
    for (int attempt = 0; attempt < setUpAttempts; ++attempt) {
        if (!co_await _networkCheck->CheckNetworkReachable(true)) co_return false;
        if (!AnalyticsInitialized::Initialized) co_await until([] { return *AnalyticsInitialized::Initialized; });
        try {
            co_await _sdkLauncher->InitialiseSDK("IAP Store", "n/a", SetUp(catalogue, translate));
            co_return true;
        } catch (const std::exception& error) {
            logError("IAPService _ {}", error.what());
        }
    }
    co_return false;
}

Task<> PlatformStore::SetUp(ProductCatalogue* catalogue, Callback<StoreProductListing&> translate) {
    _isAvailable = false;
    _storeProducts.clear();
    catalogue->ResetProductStoreData();
    _offered = catalogue->GetProductsForPlatform();
    for (const Asset<IAPProduct>& product : catalogue->products) {  // disabled products too: they may have been bought
        if (product && !FindOffered(product->GetProductIdForPlatform())) _offered.push_back(product.get());
    }
    StoreSetupRequest request{.Translate = translate};
    for (const IAPProduct* product : _offered) request.Products.push_back(listingOf(*product));

    const auto sold = co_await _billing->SetUp(std::move(request));
    if (!sold) co_return;
    for (const StoreProductListing& listing : *sold) {
        IAPProduct* product = FindOffered(listing.Id);
        if (!product) continue;
        _storeProducts[listing.Id] = product;
        product->SetOverrideMetaData({.title = listing.Title,
                                      .description = listing.Description,
                                      .currencyCode = listing.CurrencyCode,
                                      .price = listing.Price,
                                      .priceString = listing.PriceText},
                                     true);
    }
    _isAvailable = true;
}

IAPProduct* PlatformStore::FindOffered(std::string_view id) const {
    for (IAPProduct* product : _offered) {
        if (product->GetProductIdForPlatform() == id) return product;
    }
    return nullptr;
}

const IAPProduct* PlatformStore::GetProduct(std::string_view id) const {
    const IAPProduct* product = GetProductEverSold(id);
    return product && product->IsProductEnabledForPlatform() ? product : nullptr;
}

const IAPProduct* PlatformStore::GetProductEverSold(std::string_view id) const {
    const auto found = _storeProducts.find(id);
    return found == _storeProducts.end() ? nullptr : found->second;
}

bool PlatformStore::HasPurchased(const IAPData& iapData) const {
    return _isAvailable && iapData.IAPProduct && _billing->Owns(iapData.IAPProduct->GetProductIdForPlatform());
}

SubscriptionInformation PlatformStore::GetSubscriptionInformation(const IAPProduct& product) const {
    const StoreSubscription subscription = _billing->SubscriptionOf(product.GetProductIdForPlatform());
    return {.State = subscription.State,
            .PeriodEnd = DateTime(subscription.PeriodEnd, DateTimeKind::Utc),
            .PeriodLength = product.subscriptionPeriod};
}
