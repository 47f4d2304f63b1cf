#pragma once
#include "backend/inventory/PlayFabCatalogItem.h"
#include "core/time/DateTime.h"
#include "engine/base/callback.h"

struct OverrideRequirement;
struct PlayFabInventory;

// Says for which player a catalog is filtered, and at what time.
struct CatalogFilterContext {
    const PlayFabInventory* Inventory = nullptr;
    bool IsDeveloper = false;
    DateTime Now;
    TextMap RemoteValues;  // the values for AB_ requirements; this game has none
};

struct CatalogLookupOptions {
    bool IncludeABVariants = false, Trim = false, IgnoreHidden = false;
};

struct ItemExtraData {
    DateTime ExpiryTime, AvailableTime, LastViewedTime;  // the year 1 until they are set
};

// Holds the backend's catalog, and filters it for one player. An item's custom data can hold overrides of itself:
//
//     "OV_Once": {"req": "B_Starter==true", "ovpri": 2, "hidden": true}
//
// Overrides whose requirements hold (see OverrideRequirement.h) replace values of the custom data, the one with the
// highest priority last. Items that are hidden after that are left out.
class CatalogFilterService {
public:
    static constexpr const char* StoreViewID = "FakeItem_StoreViewed";

    void SetOriginalCatalog(const std::vector<CatalogItem>& catalog);
    void ForgetItemTimes() { _itemExtraData.clear(); }
    void ImportBundleViewTimes(const Json& timesById);
    // Filters the whole catalog anew for this player. Throws if the catalog has a mistake; the list then stays as it
    // was.
    void OverrideCatalog(const CatalogFilterContext& context);
    Event<> OnCatalogFiltered;

    const std::vector<const PlayFabCatalogItem*>& Items() const { return _items; }
    // Returns null for an unknown item.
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

// Reads a date like "2030-01-31", which may have a time of day after a T or a blank. A date without a time zone is in
// UTC.
std::optional<DateTime> ParseBackendTime(std::string_view text);
