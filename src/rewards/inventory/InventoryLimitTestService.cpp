#include "rewards/inventory/InventoryLimitTestService.h"

#include <algorithm>

#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"

InventoryLimitTestService::InventoryLimitTestService()
    : _settings(Inject<ConfigService>()->GetGlobalConfig<InventorySettings>()),
      _campaign(Inject<ConfigService>()->GetDynamicConfigOrEmpty<CampaignInventorySettings>()) {}

bool InventoryLimitTestService::WouldPassLimit(ElementId variantId, int quantity) const {
    if (!_settings.TryGetItemVariant(variantId)) {
        logError(
            "[InventoryLimitTestService] Unable to find an item with the Variant ID '{}'. Is an entry missing from the "
            "InventorySettings",
            variantId.ToString());
        return true;
    }
    const PlayerInventory* inventory = _inventoryService->GetPlayerInventory();
    return std::ranges::any_of(_campaign.InventoryLimits, [&](const InventoryLimitItemCount& limit) {
        if (limit.VariantId != variantId) return false;
        return !inventory || int64_t(inventory->GetVariantCount(variantId)) + quantity > limit.Count;
    });
}
