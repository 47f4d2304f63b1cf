#include "shop/purchases/IAPProduct.h"

#include <algorithm>

#include "engine/base/log.h"

CONTENT(IAPProduct, enabled, supportedPlatforms, generalProductId, platformProductId, productType, subscriptionPeriod,
        metaData, rewards)
CONTENT(ProductCatalogue, products, folder)

bool IAPProduct::IsProductEnabledForPlatform(RuntimePlatform platform) const {
    return enabled && (supportedPlatforms & platform);
}

const std::string& IAPProduct::GetProductIdForPlatform(RuntimePlatform platform) const {
    for (const PlatformProductID& own : platformProductId) {
        if (own.platforms & platform) return own.id;
    }
    return generalProductId;
}

void IAPProduct::SetProductIdForPlatform(RuntimePlatform platform, const std::string& id) {
    for (PlatformProductID& own : platformProductId) own.platforms.mask &= ~PlatformFlags(platform).mask;
    std::erase_if(platformProductId, [](const PlatformProductID& own) { return !own.platforms; });
    if (!id.empty()) platformProductId.push_back({platform, id});
}

void IAPProduct::SetOverrideMetaData(ProductMetaData data, bool transplantOverNull) {
    using Data = ProductMetaData;
    for (const auto text : {&Data::icon, &Data::title, &Data::description, &Data::currencyCode, &Data::priceString}) {
        const bool isBlank = (data.*text).find_first_not_of(" \t\r\n") == std::string::npos;
        if (transplantOverNull && isBlank) data.*text = GetOverridableMetaData().*text;
    }
    _overrideMetaData = std::move(data);
}

Task<bool> IAPProduct::ApplyProduct() {
    bool success = true;
    for (size_t slot = 0; slot < rewards.size(); ++slot) {
        RewardBase* reward = rewards[slot].get();
        if (!reward || !reward->CanApplyReward() || co_await reward->ApplyReward()) continue;
        success = false;
        logError("{} was unable to apply the reward {} (Slot: {}) to the player", ToString(), reward->name(), slot);
    }
    if (success) OnProductApplied(*this);
    co_return success;
}

Task<bool> IAPProduct::RescindProduct() {
    bool success = true;
    for (size_t slot = 0; slot < rewards.size(); ++slot) {
        RewardBase* reward = rewards[slot].get();
        if (!reward || !reward->CanRescindReward() || co_await reward->RescindReward()) continue;
        success = false;
        logError("{} was unable to rescind the reward {} (Slot: {}) from the player", ToString(), reward->name(), slot);
    }
    if (success) OnProductRescinded(*this);
    co_return success;
}

std::string IAPProduct::ToString() const { return format("{} ({})", name(), GetProductIdForPlatform()); }

void IAPProduct::Loaded(const Json& json, FieldReader& reader) {
    if (GetProductIdForPlatform().empty()) reader.error(json, "it needs a generalProductId");
    if (productType == ProductType::Subscription && subscriptionPeriod == DurationISO8601())
        reader.error(json, "a subscription needs a subscriptionPeriod");
}

void ProductCatalogue::Loaded(const Json&, FieldReader&) {
    if (folder.empty()) return;
    for (const std::string& address : ContentFiles::addresses(folder)) {
        const Asset<IAPProduct> product(address);
        if (!std::ranges::count(products, product)) products.push_back(product);
    }
}

std::vector<IAPProduct*> ProductCatalogue::GetProductsForPlatform(RuntimePlatform platform) const {
    std::vector<IAPProduct*> enabled;
    for (size_t slot = 0; slot < products.size(); ++slot) {
        IAPProduct* product = products[slot].get();
        if (!product) logWarning("{} contains a missing product in slot {}", name(), slot);
        if (product && product->IsProductEnabledForPlatform(platform)) enabled.push_back(product);
    }
    return enabled;
}

void ProductCatalogue::ResetProductStoreData() {
    for (const Asset<IAPProduct>& product : products) {
        if (product) product->ResetData();
    }
}
