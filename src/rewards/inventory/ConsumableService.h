#pragma once
#include "core/save/SaveHolds.h"
#include "core/save/data/VariantSet.h"
#include "engine/base/scope.h"
#include "rewards/inventory/Consumption.h"

class IActiveCatalogProvider;
class InventoryService;
class ItemMigrationService;
struct InventorySettings;

// Uses items, one request at a time: checks that the player owns them, applies their effect through an
// IConsumableProcessor, and then removes them. Nothing is saved between these steps. Only levels have this service.
class ConsumableService : public LivingObject {
public:
    ConsumableService();

    ConsumptionOutcome Consume(ConsumptionRequest request);
    // Cancelling the token does not abort the request, but fast-forwards it. The request is completed even if the
    // caller stops waiting or the game is closed.
    Task<ConsumptionOutcome> ConsumeAsync(ConsumptionRequest request, CancelToken token = {});

private:
    struct Use {
        ConsumptionRequest request;
        VariantSet price;
        SaveTransaction save;
        IConsumableProcessor* working = nullptr;  // the processor whose ConsumeAsync is running, or null
        ConsumptionOutcome settled;               // the final result; null until the use has finished
    };
    ConsumptionOutcome Refuse(Use& use) const;  // returns null if the request can start
    Task<ConsumptionOutcome> Run(ConsumptionRequest request, CancelToken token);
    void FinishRunningUse();
    ConsumptionOutcome Settle(Use& use, ConsumptionOutcome result);

    Inject<InventoryService> _inventoryService;
    Inject<IActiveCatalogProvider> _catalogProvider;
    Inject<ItemMigrationService> _migrationService;
    const InventorySettings& _settings;
    const std::vector<IConsumableProcessor*> _processors;
    std::weak_ptr<Use> _running;
    Task<ConsumptionOutcome> _run;
};
