#pragma once
#include <set>

#include "core/time/DateTime.h"
#include "outside/BackendRecords.h"

class CatalogFilterService;

// An item that the player has on the backend, or a stack of them.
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

// The changes of an inventory that the backend reports.
struct InventoryChanges {
    std::map<std::string, int> Currencies;  // the new balances
    std::vector<ItemInstance> Items;        // granted items, and consumed ones, which have no ItemId
    std::set<std::string> RemovedItems;     // the instance ids of the removed items
};

// The items and currencies that the player had on the backend at one moment.
struct PlayFabInventory {
    PlayFabInventory() = default;
    explicit PlayFabInventory(const UserInventory& inventory);
    static PlayFabInventory Parse(const Json& json);  // reads the backend's JSON, or throws

    std::vector<PlayFabInventoryItem> Items;
    std::map<std::string, int> VirtualCurrency;

    int GetCurrencyAmount(const std::string& currencyCode) const;
    const PlayFabInventoryItem* FindInstance(std::string_view itemInstanceId) const;
    PlayFabInventory WithChanges(const InventoryChanges& changes,
                                 const CatalogFilterService& catalog) const;  // throws if the changes do not fit
};
