#pragma once
#include <memory>

#include "core/types/GridVector.h"
#include "engine/base/task.h"
#include "rewards/inventory/ItemVariants.h"

// The use of items: the request, its progress and its result.

struct ConsumptionContext {
    bool ConsumeEquivelant = false;       // lets active items of about the same worth pay for an inactive item
    std::optional<GridVector> TargetPos;  // the cell at which the player aimed the item
    std::string Source;                   // what uses the item, for analytics; empty for the player
};

struct IConsumptionProgress {
    virtual ~IConsumptionProgress() = default;
};
struct TimeSkipConsumptionProgress : IConsumptionProgress {
    float Progress = 0;                                   // the share that is done, from 0 to 1
    double DeltaSecondsSkipped = 0, DeltaGoldEarned = 0;  // what has been added since the last report
};

struct ConsumptionRequest {
    ElementId VariantId;
    int Quantity = 1;
    ConsumptionContext Context{};
    Callback<const IConsumptionProgress&> OnAsyncUpdate{};
    const BaseItemVariant* Variant = nullptr;  // set by ConsumableService

    std::string ToString() const;
};

struct ConsumptionResult {
    virtual ~ConsumptionResult() = default;
    ConsumptionRequest Request;
    std::string Error;  // empty if the items took effect

    bool Successful() const { return Error.empty(); }
    std::string ToString() const;
};
struct TimeSkipConsumptionResult : ConsumptionResult {
    double SecondsSkipped = 0, GoldEarned = 0;
};
using ConsumptionOutcome = std::shared_ptr<const ConsumptionResult>;  // null only within ConsumableService

// Brings about what one archetype of items does. If that fails, it returns a result with an error, or throws.
class IConsumableProcessor {
public:
    virtual bool CanProcessRequest(const ConsumptionRequest& request) const = 0;
    virtual ConsumptionOutcome Consume(const ConsumptionRequest& request) = 0;
    // Does the same as Consume over several frames. Cancelling the token does not stop the use: all that is left
    // happens in the next frame.
    virtual Task<ConsumptionOutcome> ConsumeAsync(ConsumptionRequest request, CancelToken token) = 0;
    // Does at once all that ConsumeAsync has left to do. The task of ConsumeAsync then does nothing more.
    virtual ConsumptionOutcome FinishNow() = 0;

protected:
    ~IConsumableProcessor() = default;
};

struct TimeSkipConsumptionSettings {
    float Duration = 2;   // real seconds in which the time passes
    float TimeScale = 3;  // how many times faster everything moves meanwhile
    FIELDS(Duration, TimeScale)
};
struct ConsumableSettings : AssetObject {
    TimeSkipConsumptionSettings TimeSkip;
};
