#include "rewards/inventory/ConsumableService.h"

#include "analytics/api/ConsumableAnalyticEvent.h"
#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "engine/platform/events.h"
#include "rewards/inventory/InventoryService.h"
#include "rewards/inventory/InventorySettings.h"
#include "rewards/inventory/ItemCatalog.h"
#include "rewards/inventory/ItemMigrationService.h"
#include "rewards/inventory/TimeSkipArchetypeUtility.h"

CONTENT(ConsumableSettings, TimeSkip)

std::string ConsumptionRequest::ToString() const {
    return format("{}x{}", Variant ? Variant->ToString() : format("[Var:{}]", VariantId.ToString()), Quantity);
}

std::string ConsumptionResult::ToString() const {
    return Successful() ? "[Success] " + Request.ToString() : format("[Failure] {}\n{}", Request.ToString(), Error);
}

static ConsumptionOutcome failedUse(const ConsumptionRequest& request, std::string error) {
    const auto result = std::make_shared<ConsumptionResult>();
    result->Request = request;
    result->Error = std::move(error);
    return result;
}

static void logFailedUse(const ConsumptionResult& result, size_t processor) {
    logError("[ConsumableService] Encountered an issue when attemption consumption of {} with 'processor {}'\n{}",
             result.Request.ToString(), processor, result.ToString());
}

static void reportUse(const ConsumptionRequest& request) {
    const BaseItemVariant& item = *request.Variant;
    const auto& [equivalents, target, source] = request.Context;
    const bool isSkip = item.Archetype() == ItemArchetype::TimeSkip;
    publish(
        ConsumableAnalyticEvent{{.consumableName = item.name(),
                                 .consumableID = item.Id.ToString(),
                                 .consumableValue = isSkip ? TimeSkipArchetypeUtility::GetSkipDurationMinutes(item) : 0,
                                 .consumableMetric = enumName(item.Metric()),
                                 .targetNode = target ? format("x: {}, y: {}", target->x, target->z) : "",
                                 .source = source.find_first_not_of(" \t\r\n") == source.npos ? "Player" : source,
                                 .type = "Instant",
                                 .quantity = request.Quantity}});
}

ConsumableService::ConsumableService()
    : _settings(Inject<ConfigService>()->GetGlobalConfig<InventorySettings>()),
      _processors(Inject<Scope>()->all<IConsumableProcessor>()) {
    // If items are being used when the game is paused or closed, apply the rest of their effect at once, so that the
    // last save contains all of it.
    on([this](const ProgramEnding&) { FinishRunningUse(); });
    on([this](const ProgramPaused& message) {
        if (message.paused) FinishRunningUse();
    });
}

ConsumptionOutcome ConsumableService::Consume(ConsumptionRequest request) {
    const auto use = std::make_shared<Use>(Use{.request = std::move(request)});
    if (const ConsumptionOutcome refusal = Refuse(*use)) return refusal;
    _running = use;
    use->save = SaveTransaction("ConsumableService");
    ConsumptionOutcome result;
    for (size_t i = 0; i < _processors.size(); ++i) {
        if (!_processors[i]->CanProcessRequest(use->request)) continue;
        try {
            result = _processors[i]->Consume(use->request);
        } catch (const std::exception& error) {
            result = failedUse(use->request, error.what());
        }
        if (result->Successful()) break;
        logFailedUse(*result, i);
    }
    return Settle(*use, result);
}

Task<ConsumptionOutcome> ConsumableService::ConsumeAsync(ConsumptionRequest request, CancelToken token) {
    if (_run.running()) co_return failedUse(request, "Other items are being used");
    _run = Run(std::move(request), token);
    co_return co_await _run;
}

Task<ConsumptionOutcome> ConsumableService::Run(ConsumptionRequest request, CancelToken token) {
    const auto use = std::make_shared<Use>(Use{.request = std::move(request)});
    if (const ConsumptionOutcome refusal = Refuse(*use)) co_return refusal;
    _running = use;
    use->save = SaveTransaction("ConsumableService");
    ConsumptionOutcome result;
    for (size_t i = 0; i < _processors.size(); ++i) {
        if (!_processors[i]->CanProcessRequest(use->request)) continue;
        use->working = _processors[i];
        try {
            result = co_await use->working->ConsumeAsync(use->request, token);
        } catch (const std::exception& error) {
            result = failedUse(use->request, error.what());
        }
        use->working = nullptr;
        if (use->settled) co_return use->settled;
        if (result->Successful()) break;
        logFailedUse(*result, i);
        if (token.cancelled()) break;
    }
    co_return Settle(*use, result);
}

void ConsumableService::FinishRunningUse() {
    const std::shared_ptr<Use> use = _running.lock();
    if (use && use->working) Settle(*use, use->working->FinishNow());
}

// Fills in `use`: the item to use, and the inventory items that will be consumed for it. Returns null if the request
// can start, otherwise a failure.
ConsumptionOutcome ConsumableService::Refuse(Use& use) const {
    ConsumptionRequest& request = use.request;
    if (!_running.expired()) return failedUse(request, "Other items are being used");
    const BaseItemVariant* usable = _catalogProvider->Catalog().TryGetVariant(request.VariantId);
    if (!usable && request.Context.ConsumeEquivelant) usable = _settings.TryGetItemVariant(request.VariantId);
    if (!usable || (request.Variant && request.Variant->Id != request.VariantId)) {
        return failedUse(request, format("Unable to find the item {} in the source of useable items",
                                         request.Variant ? request.Variant->ToString() : request.VariantId.ToString()));
    }
    request.Variant = usable;
    if (request.Quantity > 0) use.price = _migrationService->GetActiveItems(*usable, request.Quantity);
    if (use.price.empty()) {
        return failedUse(
            request, format("Unable to find the consumption targets when processing a consumption of {} {} instances",
                            request.Quantity, usable->ToString()));
    }
    const PlayerInventory* inventory = _inventoryService->GetPlayerInventory();
    for (const auto& [id, needed] : use.price) {
        const int held = inventory ? inventory->GetVariantCount(id) : 0;
        if (held < needed)
            return failedUse(request, format("Unable to consume {} {} items as the player only has {}", needed,
                                             id.ToString(), held));
    }
    return nullptr;
}

ConsumptionOutcome ConsumableService::Settle(Use& use, ConsumptionOutcome result) {
    const SaveTransaction save = std::move(use.save);
    _running.reset();
    if (!result) {
        result = failedUse(use.request, format("No IConsumableProcessor could be found that was compatible with {}",
                                               use.request.ToString()));
    } else if (result->Successful()) {
        if (!_inventoryService->RevokeItems(use.price)) {
            logError(
                "[ConsumableService] Successfully processed {} but was unable to remove the items from the player "
                "inventory\n{}",
                use.request.ToString(), toJson(use.price).write());
        }
        reportUse(use.request);
    }
    return use.settled = result;
}
