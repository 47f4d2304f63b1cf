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

// The only service that changes the player's items. Each change is made whole or not at all, and saved at once. Items
// that are not active in the campaign become active ones of about the same worth. Levels and mini-games have this
// service.
class InventoryService : public LivingObject {
public:
    InventoryService();

    // Null until the level is loaded; nothing can be granted before.
    const PlayerInventory* GetPlayerInventory() const { return _inventory ? &*_inventory : nullptr; }
    int CountOf(ElementId variantId) const { return _inventory ? _inventory->GetVariantCount(variantId) : 0; }

    bool GrantItems(const VariantSet& items, bool forceMainGame = false);  // false, and logged, for an unknown item
    bool GrantItems(ElementId variantId, int count) { return GrantItems(VariantSet(variantId, count)); }
    bool RevokeItems(const VariantSet& items);  // false when the player has too few
    bool RevokeItems(ElementId variantId, int count) { return RevokeItems(VariantSet(variantId, count)); }

    // Takes the inventory from the save. In a level this happens by itself; a mini-game has to call this function.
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
