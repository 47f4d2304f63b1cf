#pragma once
#include "outside/BackendRecords.h"

struct BundledItem {
    std::string Id;  // the id of an item or a currency
    int Quantity = 0;
    friend bool operator==(const BundledItem&, const BundledItem&) = default;
};

// Something that the backend can give a player.
class PlayFabCatalogItem {
public:
    explicit PlayFabCatalogItem(const CatalogItem& item);  // throws when its custom data is no object

    std::string ItemId, ItemClass, DisplayName;
    bool Stacks = false, Consumable = false;
    std::string UsagePeriodGroup;  // the items of one group expire together
    std::vector<BundledItem> BundleItems, BundleCurrencies;

    // Returns a JSON object with what the operators say about the item, and with the overrides for this player.
    const Json& CustomData() const { return _overriddenCustomData ? *_overriddenCustomData : _originalCustomData; }
    const Json& OriginalCustomData() const { return _originalCustomData; }
    void OverwriteCustomData(std::string_view key, const Json& value);  // the value null removes the key
    void ResetCustomDataOverrides() { _overriddenCustomData.reset(); }
    bool IsHidden() const;

    // Tells whether this is the item or, if wanted, a variant of it. A variant's id begins with that of its item.
    bool Matches(std::string_view itemId, bool includeABVariants) const {
        return includeABVariants ? ItemId.starts_with(itemId) : ItemId == itemId;
    }

private:
    Json _originalCustomData = Json::object();
    std::optional<Json> _overriddenCustomData;
};
