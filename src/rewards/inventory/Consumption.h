#pragma once
#include <memory>

#include "core/types/GridVector.h"
#include "engine/base/task.h"
#include "rewards/inventory/ItemVariants.h"

// These types describe the use of items: the request, its progress and its result.

struct ConsumptionContext {
    bool ConsumeEquivelant = false;       // if the item is inactive, uses up active items of similar value
    std::optional<GridVector> TargetPos;  // the cell that the player targeted
    std::string Source;                   // who uses the item, for analytics; empty for the player
};

struct IConsumptionProgress {
    virtual ~IConsumptionProgress() = default;
};
struct TimeSkipConsumptionProgress : IConsumptionProgress {
    float Progress = 0;                                   // from 0 to 1
    double DeltaSecondsSkipped = 0, DeltaGoldEarned = 0;  // since the previous report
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
    std::string Error;  // empty on success

    bool Successful() const { return Error.empty(); }
    std::string ToString() const;
};
struct TimeSkipConsumptionResult : ConsumptionResult {
    double SecondsSkipped = 0, GoldEarned = 0;
};
using ConsumptionOutcome = std::shared_ptr<const ConsumptionResult>;  // null only within ConsumableService

// Applies the effect of one archetype of items. On failure, returns a result with an error, or throws.
class IConsumableProcessor {
public:
    virtual bool CanProcessRequest(const ConsumptionRequest& request) const = 0;
    virtual ConsumptionOutcome Consume(const ConsumptionRequest& request) = 0;
    // Like Consume, but spread over several frames. Cancelling the token does not abort the effect: the rest is applied
    // in the next frame.
    virtual Task<ConsumptionOutcome> ConsumeAsync(ConsumptionRequest request, CancelToken token) = 0;
    // Immediately applies the rest of a running ConsumeAsync, which then has no further effect.
    virtual ConsumptionOutcome FinishNow() = 0;

protected:
    ~IConsumableProcessor() = default;
};

struct TimeSkipConsumptionSettings {
    float Duration = 2;   // duration of the animated skip, in real seconds
    float TimeScale = 3;  // game speed during the skip; 1 is normal
    FIELDS(Duration, TimeScale)
};
struct ConsumableSettings : AssetObject {
    TimeSkipConsumptionSettings TimeSkip;
};
