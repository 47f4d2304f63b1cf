#pragma once
#include "core/time/DurationISO8601.h"
#include "core/util/PlatformFlags.h"
#include "engine/base/task.h"
#include "engine/data/content.h"
#include "outside/Billing.h"

struct ProductMetaData {
    std::string icon, title, description;
    std::string currencyCode;  // an ISO 4217 code
    float price = 0;
    std::string priceString;  // the price as formatted by the store
    FIELDS(icon, title, description, currencyCode, price, priceString)
};

struct PlatformProductID {
    PlatformFlags platforms;
    std::string id;
    FIELDS(platforms, id)
};

// A reward that a store product can apply and rescind directly. The game's own rewards are in IAPData instead.
struct RewardBase : AssetObject {
    virtual bool CanApplyReward() const = 0;
    virtual bool CanRescindReward() const = 0;
    virtual Task<bool> ApplyReward() = 0;
    virtual Task<bool> RescindReward() = 0;
};

// A product in the platform's store or the web shop, with its ids, type and price. Its IAPData defines what the player
// gets.
struct IAPProduct : AssetObject {
    bool enabled = true;
    PlatformFlags supportedPlatforms = PlatformFlags::ALL_PLATFORMS_MASK;
    std::string generalProductId;  // default for platforms without their own id
    std::vector<PlatformProductID> platformProductId;
    ProductType productType = ProductType::Consumable;
    DurationISO8601 subscriptionPeriod;
    ProductMetaData metaData;  // as authored; the store can override it
    std::vector<Asset<RewardBase>> rewards;

    Event<IAPProduct&> OnProductApplied, OnProductRescinded;

    bool IsProductEnabledForPlatform(RuntimePlatform platform = CurrentPlatform) const;
    const std::string& GetProductIdForPlatform(RuntimePlatform platform = CurrentPlatform) const;
    // Sets the product's own id for `platform`. If `id` is empty, only removes the old one.
    void SetProductIdForPlatform(RuntimePlatform platform, const std::string& id);

    // Returns the store's metadata if available, otherwise the authored metadata.
    const ProductMetaData& GetOverridableMetaData() const { return _overrideMetaData ? *_overrideMetaData : metaData; }
    // If `transplantOverNull` is true, strings that are blank in `data` keep their current values.
    void SetOverrideMetaData(ProductMetaData data, bool transplantOverNull);
    void ResetData() { _overrideMetaData.reset(); }

    // These return false if a reward fails. The other rewards are still processed.
    Task<bool> ApplyProduct();
    Task<bool> RescindProduct();

    std::string ToString() const;  // "name (product id)"

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    std::optional<ProductMetaData> _overrideMetaData;
};

// All products of the platform's store and the web shop: the listed ones, then every other file in `folder`.
struct ProductCatalogue : AssetObject {
    std::vector<Asset<IAPProduct>> products;
    std::string folder;

    std::vector<IAPProduct*> GetProductsForPlatform(RuntimePlatform platform = CurrentPlatform) const;
    void ResetProductStoreData();

protected:
    void Loaded(const Json&, FieldReader&) override;
};
