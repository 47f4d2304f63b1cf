#pragma once
#include "core/config/ElementId.h"
#include "engine/base/scope.h"

class InventoryService;
struct CampaignInventorySettings;
struct InventorySettings;

// Says whether the player has enough of an item, by the limits of the campaign being played.
class InventoryLimitTestService : public LivingObject {
public:
    InventoryLimitTestService();

    // Tells whether `quantity` more would be above the limit. Always true for an unknown item, and for an item with a
    // limit until the inventory is loaded.
    bool WouldPassLimit(ElementId variantId, int quantity) const;

private:
    Inject<InventoryService> _inventoryService;
    const InventorySettings& _settings;
    const CampaignInventorySettings& _campaign;
};
