#include "backend/inventory/PlayFabInventory.h"

#include <algorithm>

#include "backend/inventory/CatalogFilterService.h"
#include "engine/base/error.h"

PlayFabInventoryItem::PlayFabInventoryItem(const ItemInstance& instance)
    : ItemId(instance.ItemId),
      ItemClass(instance.ItemClass),
      ItemInstanceId(instance.ItemInstanceId),
      Count(instance.RemainingUses.value_or(1)),
      Expires(ParseBackendTime(instance.Expiration)),
      CreationDate(ParseBackendTime(instance.PurchaseDate)),
      CustomData(instance.CustomData) {}

PlayFabInventory::PlayFabInventory(const UserInventory& inventory)
    : Items(inventory.Inventory.begin(), inventory.Inventory.end()), VirtualCurrency(inventory.VirtualCurrency) {}

PlayFabInventory PlayFabInventory::Parse(const Json& json) {
    UserInventory inventory;
    if (!fromJson(inventory, json, {"an inventory", false})) throw Error("The inventory cannot be read");
    return PlayFabInventory(inventory);
}

int PlayFabInventory::GetCurrencyAmount(const std::string& currencyCode) const {
    const auto found = VirtualCurrency.find(currencyCode);
    return found == VirtualCurrency.end() ? 0 : found->second;
}

const PlayFabInventoryItem* PlayFabInventory::FindInstance(std::string_view itemInstanceId) const {
    const auto found = std::ranges::find(Items, itemInstanceId, &PlayFabInventoryItem::ItemInstanceId);
    return found == Items.end() ? nullptr : &*found;
}

// Inserts the item after the last item with the same id, or at the end.
static void addToItsKind(std::vector<PlayFabInventoryItem>& items, PlayFabInventoryItem item) {
    const auto last = std::ranges::find(items.rbegin(), items.rend(), item.ItemId, &PlayFabInventoryItem::ItemId);
    items.insert(last == items.rend() ? items.end() : last.base(), std::move(item));
}

static void applyItemChange(PlayFabInventory& inventory, const ItemInstance& change,
                            const CatalogFilterService& catalog) {
    std::vector<PlayFabInventoryItem>& items = inventory.Items;
    const bool isConsumed = change.ItemId.empty();
    const PlayFabInventoryItem* known = inventory.FindInstance(change.ItemInstanceId);
    if (isConsumed && !known) throw Error("Local itemID could not be found for modified item instance!");
    const std::string itemId = isConsumed ? known->ItemId : change.ItemId;
    const PlayFabCatalogItem* kind = catalog.GetCatalogItem(itemId, {.Trim = true});
    if (!kind) throw Error("Catalog item not found for item: {}", itemId);

    if (kind->Consumable && !kind->UsagePeriodGroup.empty()) {
        for (PlayFabInventoryItem& item : items) {
            const PlayFabCatalogItem* its = catalog.GetCatalogItem(item.ItemId, {.Trim = true});
            if (its && its->UsagePeriodGroup == kind->UsagePeriodGroup)
                item.Expires = ParseBackendTime(change.Expiration);
        }
    }

    const auto stack = std::ranges::find(items, itemId, &PlayFabInventoryItem::ItemId);
    if (isConsumed) {
        if (!kind->Stacks) throw Error("Consuming non-stackable item!");
        if (stack->ItemInstanceId != change.ItemInstanceId) throw Error("Modifying invalid item instance ID!");
    } else if (!kind->Stacks || stack == items.end()) {
        return addToItsKind(items, PlayFabInventoryItem(change));
    }
    const bool isUsedUp = change.RemainingUses.value_or(0) <= 0;
    if ((isUsedUp || !isConsumed) && std::ranges::count(items, itemId, &PlayFabInventoryItem::ItemId) > 1)
        throw Error("Unexpected item instances found for item {}", itemId);
    if (isUsedUp)
        items.erase(stack);
    else
        stack->Count = *change.RemainingUses;
}

PlayFabInventory PlayFabInventory::WithChanges(const InventoryChanges& changes,
                                               const CatalogFilterService& catalog) const {
    PlayFabInventory changed;
    for (const PlayFabInventoryItem& item : Items) {
        if (!changes.RemovedItems.contains(item.ItemInstanceId)) addToItsKind(changed.Items, item);
    }
    for (const ItemInstance& change : changes.Items) applyItemChange(changed, change, catalog);
    changed.VirtualCurrency = changes.Currencies;
    // insert() skips the currencies that have a new balance.
    changed.VirtualCurrency.insert(VirtualCurrency.begin(), VirtualCurrency.end());
    return changed;
}
