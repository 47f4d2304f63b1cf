#pragma once
#include "outside/BackendRecords.h"

struct BundledItem {
    std::string Id;  // the id of an item or a currency
    int Quantity = 0;
    friend bool operator==(const BundledItem&, const BundledItem&) = default;
};

// An item in the backend's catalog.
class PlayFabCatalogItem {
public:
    explicit PlayFabCatalogItem(const CatalogItem& item);  // throws if the custom data is not a JSON object

    std::string ItemId, ItemClass, DisplayName;
    bool Stacks = false, Consumable = false;
    std::string UsagePeriodGroup;  // the items of one group expire together
    std::vector<BundledItem> BundleItems, BundleCurrencies;

    // Returns the item's custom data, a JSON object, including the overrides for this player.
    const Json& CustomData() const { return _overriddenCustomData ? *_overriddenCustomData : _originalCustomData; }
    const Json& OriginalCustomData() const { return _originalCustomData; }
    void OverwriteCustomData(std::string_view key, const Json& value);  // a null value removes the key
    void ResetCustomDataOverrides() { _overriddenCustomData.reset(); }
    bool IsHidden() const;

    // Returns whether this item has the given id. With `includeABVariants`, its id only has to begin with the given
    // one.
    bool Matches(std::string_view itemId, bool includeABVariants) const {
        return includeABVariants ? ItemId.starts_with(itemId) : ItemId == itemId;
    }

private:
    Json _originalCustomData = Json::object();
    std::optional<Json> _overriddenCustomData;
};
