#pragma once
#include "core/config/ElementId.h"
#include "engine/base/scope.h"

class InventoryService;
struct CampaignInventorySettings;
struct InventorySettings;

// Checks items against the inventory limits of the current campaign.
class InventoryLimitTestService : public LivingObject {
public:
    InventoryLimitTestService();

    // Returns whether `quantity` more of the item would exceed its limit. Also returns true for unknown items and,
    // until the inventory has been loaded, for items with a limit.
    bool WouldPassLimit(ElementId variantId, int quantity) const;

private:
    Inject<InventoryService> _inventoryService;
    const InventorySettings& _settings;
    const CampaignInventorySettings& _campaign;
};
