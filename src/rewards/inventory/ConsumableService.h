#pragma once
#include "core/save/SaveHolds.h"
#include "core/save/data/VariantSet.h"
#include "engine/base/scope.h"
#include "rewards/inventory/Consumption.h"

class IActiveCatalogProvider;
class InventoryService;
class ItemMigrationService;
struct InventorySettings;

// Uses items, one use at a time: it checks that the player has them, lets a processor bring about their effect, and
// only then takes them. No save comes between the effect and the taking. Only levels have this service.
class ConsumableService : public LivingObject {
public:
    ConsumableService();

    ConsumptionOutcome Consume(ConsumptionRequest request);
    // Cancelling the token does not stop the use, but hurries it. The use is finished even if nobody waits for it any
    // longer, or if the window is closed.
    Task<ConsumptionOutcome> ConsumeAsync(ConsumptionRequest request, CancelToken token = {});

private:
    struct Use {
        ConsumptionRequest request;
        VariantSet price;
        SaveTransaction save;
        IConsumableProcessor* working = nullptr;  // brings about the effect; set while that takes several frames
        ConsumptionOutcome settled;               // set once the use is paid for, or has failed
    };
    ConsumptionOutcome Refuse(Use& use) const;  // returns null if the use can begin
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
