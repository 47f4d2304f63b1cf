#pragma once
#include <map>
#include <optional>

#include "core/save/data/Record.h"
#include "engine/base/scope.h"
#include "rewards/api/InventoryMessages.h"

class IActiveCatalogProvider;
class IPlayerDataService;
class ItemMigrationService;
struct GlobalStoreSettings;
struct InventorySaveData;
struct InventorySettings;

// Manages the player's items; all changes go through this service. Each change is all or nothing, and triggers a save.
// Items that are not active in the current campaign are converted to active ones of similar value. Levels and
// mini-games have this service.
class InventoryService : public LivingObject {
public:
    InventoryService();

    // Null until the inventory has been loaded. No items can be granted before that.
    const PlayerInventory* GetPlayerInventory() const { return _inventory ? &*_inventory : nullptr; }
    int CountOf(ElementId variantId) const { return _inventory ? _inventory->GetVariantCount(variantId) : 0; }

    // Logs an error and returns false if the items cannot be granted.
    bool GrantItems(const VariantSet& items, bool forceMainGame = false);
    bool GrantItems(ElementId variantId, int count) { return GrantItems(VariantSet(variantId, count)); }
    bool RevokeItems(const VariantSet& items);  // returns false if the inventory is not loaded or has too few
    bool RevokeItems(ElementId variantId, int count) { return RevokeItems(VariantSet(variantId, count)); }

    // Loads the inventory from the save. Levels do this automatically; a mini-game has to call this function.
    void Refresh(bool isEvent, const std::string& areaId);

private:
    void GrandfatherTimeSkips(std::map<std::string, int>& stored);
    bool MigrateDeactivatedItems();
    void Save(InventorySaveData& record, const VariantSet& items, const char* step);

    Inject<IPlayerDataService> _playerDataService;
    Inject<IActiveCatalogProvider> _catalogProvider;
    Inject<ItemMigrationService> _migrationService;
    const InventorySettings& _settings;
    const GlobalStoreSettings& _oldStore;
    Saved<InventorySaveData> _record, _mainRecord;
    std::optional<PlayerInventory> _inventory;
};
