#include "shop/purchases/PlatformStore.h"

#include <utility>

#include "shop/purchases/IAPData.h"

static StoreListing listingOf(const IAPProduct& product) {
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

// Both can come during the set-up already.
PlatformStore::PlatformStore() {
    on(_billing->OnUnrequestedOrder,
       [this](const StoreOrder& order) { OnNonRequestedPurchase(FindOffered(order.ProductId), order); });
    on(_billing->OnSubscriptionChanged, [this](const std::string& id, SubscriptionState previous) {
        if (const IAPProduct* product = FindOffered(id))
            OnSubscriptionUpdated(*product, GetSubscriptionInformation(*product), previous);
    });
}

Task<> PlatformStore::SetUp(ProductCatalogue* catalogue, Callback<StoreListing&> translate) {
    _isAvailable = false;
    _storeProducts.clear();
    catalogue->ResetProductStoreData();
    _offered = catalogue->GetProductsForPlatform();
    StoreCatalogue request{.Translate = translate};
    for (const IAPProduct* product : _offered) request.Products.push_back(listingOf(*product));

    const auto sold = co_await _billing->SetUp(std::move(request));
    if (!sold) co_return;
    for (const StoreListing& listing : *sold) {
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
    const auto found = _storeProducts.find(id);
    return found == _storeProducts.end() ? nullptr : found->second;
}

bool PlatformStore::HasPurchased(const IAPData& iapData) const {
    return _isAvailable && iapData.IsEnabledForPlatform() &&
           _billing->Owns(iapData.IAPProduct->GetProductIdForPlatform());
}

SubscriptionInformation PlatformStore::GetSubscriptionInformation(const IAPProduct& product) const {
    const StoreSubscription subscription = _billing->SubscriptionOf(product.GetProductIdForPlatform());
    return {.State = subscription.State,
            .PeriodEnd = DateTime(subscription.PeriodEnd, DateTimeKind::Utc),
            .PeriodLength = product.subscriptionPeriod};
}
