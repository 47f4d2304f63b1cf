#pragma once
#include <set>

#include "core/time/DateTime.h"
#include "outside/BackendRecords.h"

class CatalogFilterService;

// An item, or a stack of items, that the player has on the backend.
struct PlayFabInventoryItem {
    PlayFabInventoryItem() = default;
    explicit PlayFabInventoryItem(const ItemInstance& instance);

    std::string ItemId, ItemClass, ItemInstanceId;
    int Count = 1;
    std::optional<DateTime> Expires, CreationDate;
    TextMap CustomData;
};

struct ItemInventoryQuantity {
    int Count = 0;
    PlayFabInventoryItem Item;
};

// Inventory changes reported by the backend.
struct InventoryChanges {
    std::map<std::string, int> Currencies;  // the new balances
    std::vector<ItemInstance> Items;        // granted items, and consumed ones, which have no ItemId
    std::set<std::string> RemovedItems;     // the instance ids of the removed items
};

// A snapshot of the player's items and currencies on the backend.
struct PlayFabInventory {
    PlayFabInventory() = default;
    explicit PlayFabInventory(const UserInventory& inventory);
    static PlayFabInventory Parse(const Json& json);  // throws if the JSON is invalid

    std::vector<PlayFabInventoryItem> Items;
    std::map<std::string, int> VirtualCurrency;

    int GetCurrencyAmount(const std::string& currencyCode) const;
    const PlayFabInventoryItem* FindInstance(std::string_view itemInstanceId) const;
    // Throws if the changes do not match the inventory or the catalog.
    PlayFabInventory WithChanges(const InventoryChanges& changes, const CatalogFilterService& catalog) const;
};
