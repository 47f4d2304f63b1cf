#pragma once
#include "backend/inventory/PlayFabCatalogItem.h"
#include "core/time/DateTime.h"
#include "engine/base/callback.h"

struct OverrideRequirement;
struct PlayFabInventory;

// The player and the time for which the catalog is filtered.
struct CatalogFilterContext {
    const PlayFabInventory* Inventory = nullptr;
    bool IsDeveloper = false;
    DateTime Now;
    TextMap RemoteValues;  // the remote values for AB_ requirements; this game has none
};

struct CatalogLookupOptions {
    bool IncludeABVariants = false, Trim = false, IgnoreHidden = false;
};

struct ItemExtraData {
    DateTime ExpiryTime, AvailableTime, LastViewedTime;  // DateTime() until they are set
};

// Stores the backend's item catalog, and filters it for the player. An item's custom data can contain overrides:
//
//   "OV_Once": {"req": "B_Starter==true", "ovpri": 2, "hidden": true}
//
// An override whose requirements are met (see OverrideRequirement.h) replaces values of the custom data. If several
// overrides set the same value, the one with the highest priority ("ovpri") wins. Items that end up hidden are left
// out.
class CatalogFilterService {
public:
    static constexpr const char* StoreViewID = "FakeItem_StoreViewed";

    void SetOriginalCatalog(const std::vector<CatalogItem>& catalog);
    void ForgetItemTimes() { _itemExtraData.clear(); }
    void ImportBundleViewTimes(const Json& timesById);
    // Filters the whole catalog again for this player. Throws if the catalog contains an error, or if a requirement
    // needs the inventory and there is none. The list of items then stays unchanged.
    void OverrideCatalog(const CatalogFilterContext& context);
    Event<> OnCatalogFiltered;

    const std::vector<const PlayFabCatalogItem*>& Items() const { return _items; }
    // Returns null for an unknown or hidden item.
    const PlayFabCatalogItem* GetCatalogItem(std::string_view itemId, CatalogLookupOptions options = {}) const;
    const ItemExtraData& GetOrAddItemData(const std::string& itemId) { return _itemExtraData[itemId]; }
    bool CheckRequirement(const OverrideRequirement& requirement, const CatalogFilterContext& context);

private:
    void ApplyItemOverrides(PlayFabCatalogItem& item, const CatalogFilterContext& context);
    bool IsBundleHidden(const OverrideRequirement& requirement, const CatalogFilterContext& context);
    void StoreCatalogData(const PlayFabCatalogItem& item);

    enum class Progress : char { Waiting, BeingOverridden, Done };
    std::vector<PlayFabCatalogItem> _originalCatalog;
    std::vector<Progress> _progress;  // the progress of each item in _originalCatalog
    std::vector<const PlayFabCatalogItem*> _items;
    std::map<std::string_view, const PlayFabCatalogItem*> _catalogItemsLookup;
    std::map<std::string, ItemExtraData> _itemExtraData;
};

// Parses a date like "2030-01-31", optionally followed by "T" or a space and a time. Without a time zone, it is in UTC.
// Returns nullopt if the date is invalid.
std::optional<DateTime> ParseBackendTime(std::string_view text);
