#pragma once
#include <memory>

#include "core/types/GridVector.h"
#include "engine/base/task.h"
#include "rewards/inventory/ItemVariants.h"

// Using items: what is asked for, how far it is, and what came of it.

struct ConsumptionContext {
    bool ConsumeEquivelant = false;       // an item that is not active may be paid with active ones of its worth
    std::optional<GridVector> TargetPos;  // what it was aimed at
    std::string Source;                   // empty when the player chose it
};

struct IConsumptionProgress {
    virtual ~IConsumptionProgress() = default;
};
struct TimeSkipConsumptionProgress : IConsumptionProgress {
    float Progress = 0;                                   // from 0 to 1
    double DeltaSecondsSkipped = 0, DeltaGoldEarned = 0;  // since the last report
};

struct ConsumptionRequest {
    ElementId VariantId;
    int Quantity = 1;
    ConsumptionContext Context{};
    Callback<const IConsumptionProgress&> OnAsyncUpdate{};
    const BaseItemVariant* Variant = nullptr;  // ConsumableService finds it

    std::string ToString() const;
};

struct ConsumptionResult {
    virtual ~ConsumptionResult() = default;
    ConsumptionRequest Request;
    std::string Error;  // empty when it took effect

    bool Successful() const { return Error.empty(); }
    std::string ToString() const;
};
struct TimeSkipConsumptionResult : ConsumptionResult {
    double SecondsSkipped = 0, GoldEarned = 0;
};
using ConsumptionOutcome = std::shared_ptr<const ConsumptionResult>;  // null only within ConsumableService

// Brings about what one archetype of items does. It fails by a result with an error, or by throwing.
class IConsumableProcessor {
public:
    virtual bool CanProcessRequest(const ConsumptionRequest& request) const = 0;
    virtual ConsumptionOutcome Consume(const ConsumptionRequest& request) = 0;
    // Over some frames. The token does not end it: the rest happens at once, in the next frame.
    virtual Task<ConsumptionOutcome> ConsumeAsync(ConsumptionRequest request, CancelToken token) = 0;
    // The rest of that, without waiting for a frame. Its task then has nothing more to do.
    virtual ConsumptionOutcome FinishNow() = 0;

protected:
    ~IConsumableProcessor() = default;
};

struct TimeSkipConsumptionSettings {
    float Duration = 2;   // real seconds in which the time passes
    float TimeScale = 3;  // so much faster everything moves meanwhile
    FIELDS(Duration, TimeScale)
};
struct ConsumableSettings : AssetObject {
    TimeSkipConsumptionSettings TimeSkip;
};
