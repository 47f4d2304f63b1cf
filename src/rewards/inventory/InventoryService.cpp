#include "rewards/inventory/InventoryService.h"

#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/InventorySaveData.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "level/api/LevelMessages.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/inventory/ItemMigrationService.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"
#include "rewards/refills/StoreSettings.h"

bool PlayerInventory::RemoveItems(const VariantSet& items) {
    for (const auto& [id, quantity] : items) {
        if (GetVariantCount(id) < quantity) return false;
    }
    Items.Remove(items);
    return true;
}

std::string PlayerInventory::ToString() const { return format("{} ({})", Id, Count()); }

static VariantSet savedItems(const InventorySaveData& record) { return record.Items ? *record.Items : VariantSet(); }

InventoryService::InventoryService()
    : _settings(Inject<ConfigService>()->GetGlobalConfig<InventorySettings>()),
      _oldStore(Inject<ConfigService>()->GetGlobalConfig<GlobalStoreSettings>()) {
    on([this](const LevelLoadedEvent& level) { Refresh(level.IsLTE, level.AreaId); });
}

bool InventoryService::GrantItems(const VariantSet& items, bool forceMainGame) {
    if (!_inventory) {
        logError("[InventoryService] {} cannot be granted before the inventory is loaded", items.ToString());
        return false;
    }
    VariantSet gained;
    for (const auto& [id, quantity] : items) {
        const BaseItemVariant* variant = _settings.TryGetItemVariant(id);
        if (!variant) {
            logError("[InventoryService] Unable to find a item with the Variant ID {} to add to the players inventory",
                     id.ToString());
            return false;
        }
        const VariantSet active = _migrationService->GetActiveItems(*variant, quantity);
        if (active.empty()) return false;
        gained.Include(active);
    }
    if (forceMainGame && _record != _mainRecord) {
        Save(*_mainRecord, savedItems(*_mainRecord).Include(gained), "GrantItems");
        return true;
    }
    Save(*_record, _inventory->Items.Include(gained), "GrantItems");
    publish(InventoryUpdatedEvent{&*_inventory});
    return true;
}

bool InventoryService::RevokeItems(const VariantSet& items) {
    if (!_inventory || !_inventory->RemoveItems(items)) return false;
    Save(*_record, _inventory->Items, "RevokeItems");
    publish(InventoryUpdatedEvent{&*_inventory});
    return true;
}

void InventoryService::Save(InventorySaveData& record, const VariantSet& items, const char* step) {
    record.Items = Saved<VariantSet>(new VariantSet(items));
    publish(SaveGameEvent{.ForceSave = true, .HasPlayed = true, .Source = format("InventoryService.{}", step)});
}

void InventoryService::Refresh(bool isEvent, const std::string& areaId) {
    const auto saved = _playerDataService->Section<AccountData>();
    const bool instanced = isEvent && _settings.InstanceInventories;
    if (!saved || (instanced && !saved->ActiveLTEData))
        throw Error("[InventoryService] Unable to retrieve the campaign data that will be used for processing");
    AccountData& account = *saved;
    _mainRecord = account.MainCampaignData->Inventory;
    _record = account.GetActiveCampaignData(instanced)->Inventory;
    _inventory = {.Id = instanced ? areaId : PlayerInventory::MAIN_GAME_ID, .Items = savedItems(*_record)};

    const bool hasOldSkips = account.StoredTimeSkips && !account.StoredTimeSkips->empty();
    if (hasOldSkips) {
        GrandfatherTimeSkips(*account.StoredTimeSkips);
        if (account.StoredTimeSkips->empty()) account.StoredTimeSkips.reset();
    }
    if (MigrateDeactivatedItems() || hasOldSkips) Save(*_record, _inventory->Items, "Migration");
    publish(InventoryUpdatedEvent{&*_inventory});
}

// Converts the time skips of old saves, which had no inventory, to items. Skips that cannot be converted stay in
// `stored` for a later version.
void InventoryService::GrandfatherTimeSkips(std::map<std::string, int>& stored) {
    std::erase_if(stored, [&](const auto& entry) {
        const auto& [id, count] = entry;
        if (count <= 0) return true;
        const std::optional<float> minutes = _oldStore.TryGetSkipDurationForItem(id);
        if (!minutes) {
            logError("[InventoryService] Unable to find the skip duration for an item with ID '{}'", id);
            return false;
        }
        const float total = *minutes * float(count);
        const VariantSet items =
            TimeSkipArchetypeUtility::GetConversionOutputs(total, _catalogProvider->Catalog().Variants());
        if (items.empty()) {
            logError(
                "[InventoryService] Determined the skip duration for '{}' is {} but was unable to find an alternative "
                "for the total time {}",
                id, *minutes, total);
        }
        _inventory->Items.Include(items);
        return !items.empty();
    });
}

bool InventoryService::MigrateDeactivatedItems() {
    bool migrated = false;
    for (const Asset<BaseItemVariant>& variant : _settings.AllItems) {
        const int count = _inventory->GetVariantCount(variant->Id);
        if (count <= 0 || _catalogProvider->Catalog().HasVariant(variant->Id)) continue;
        const VariantSet equivalent = _migrationService->MigrateItems(*variant, count);
        if (equivalent.empty()) continue;
        _inventory->Items.Include(equivalent).Remove(variant->Id, count);
        migrated = true;
    }
    return migrated;
}
