#pragma once
#include "core/time/DurationISO8601.h"
#include "core/util/PlatformFlags.h"
#include "engine/base/task.h"
#include "engine/data/content.h"
#include "outside/Billing.h"

struct ProductMetaData {
    std::string icon, title, description;
    std::string currencyCode;  // of ISO 4217
    float price = 0;
    std::string priceString;  // the price as the store writes it
    FIELDS(icon, title, description, currencyCode, price, priceString)
};

struct PlatformProductID {
    PlatformFlags platforms;
    std::string id;
    FIELDS(platforms, id)
};

// A reward that a store product gives and takes back by itself. The rewards of the game stand in IAPData instead.
struct RewardBase : AssetObject {
    virtual bool CanApplyReward() const = 0;
    virtual bool CanRescindReward() const = 0;
    virtual Task<bool> ApplyReward() = 0;
    virtual Task<bool> RescindReward() = 0;
};

// A product as the platform's store knows it: its ids, its kind and its price. Its IAPData says what the player gets.
struct IAPProduct : AssetObject {
    bool enabled = true;
    PlatformFlags supportedPlatforms = PlatformFlags::ALL_PLATFORMS_MASK;
    std::string generalProductId;  // used on every platform that has no id of its own
    std::vector<PlatformProductID> platformProductId;
    ProductType productType = ProductType::Consumable;
    DurationISO8601 subscriptionPeriod;
    ProductMetaData metaData;  // from the product's file
    std::vector<Asset<RewardBase>> rewards;

    Event<IAPProduct&> OnProductApplied, OnProductRescinded;

    bool IsProductEnabledForPlatform(RuntimePlatform platform = CurrentPlatform) const;
    const std::string& GetProductIdForPlatform(RuntimePlatform platform = CurrentPlatform) const;
    // An empty id only removes the old one.
    void SetProductIdForPlatform(RuntimePlatform platform, const std::string& id);

    // Returns what the store has said of the product, otherwise what is authored.
    const ProductMetaData& GetOverridableMetaData() const { return _overrideMetaData ? *_overrideMetaData : metaData; }
    // With `transplantOverNull`, texts that are blank in `data` keep their old values.
    void SetOverrideMetaData(ProductMetaData data, bool transplantOverNull);
    void ResetData() { _overrideMetaData.reset(); }

    // These return false when one of the rewards has failed; the other rewards are tried all the same.
    Task<bool> ApplyProduct();
    Task<bool> RescindProduct();

    std::string ToString() const;  // its name, and its id in brackets

protected:
    void Loaded(const Json& json, FieldReader& reader) override;

private:
    std::optional<ProductMetaData> _overrideMetaData;
};

// All products that the platform's store is to sell: the listed products, and then every file in `folder`.
struct ProductCatalogue : AssetObject {
    std::vector<Asset<IAPProduct>> products;
    std::string folder;

    std::vector<IAPProduct*> GetProductsForPlatform(RuntimePlatform platform = CurrentPlatform) const;
    void ResetProductStoreData();

protected:
    void Loaded(const Json&, FieldReader&) override;
};
