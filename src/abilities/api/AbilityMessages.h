#pragma once
#include <memory>

#include "core/config/ElementId.h"
#include "core/types/GridVector.h"
#include "core/util/BusyHandlers.h"
#include "engine/base/task.h"

class AbilityResult;

// What happens to the abilities of collected Wumbles.

struct ActiveAbilitiesUpdatedEvent {};  // holders have come or gone

struct AbilityTriggeredEvent {  // nothing is shown or applied yet
    ElementId HolderId, AbilityId;
    std::shared_ptr<AbilityResult> Result;
};
struct AbilityResolvedEvent {  // it has just taken effect
    ElementId HolderId, AbilityId;
    std::shared_ptr<AbilityResult> Result;
};

struct AbilityHolderLevelChangedEvent {
    ElementId HolderId;
    int PreviousLevel = 0, NewLevel = 0;
};

// The display of an ability begins or ends. Whoever publishes it can wait until everybody is done with it.
ENUM(VisualisationState, Starting, Finishing)
struct AbilityVisualisationStateUpdatedEvent {
    ElementId HolderId, AbilityId;
    VisualisationState State{};
    BusyHandlers Handlers;
};

struct TriggerShardSmashEvent {
    GridVector IdPos;
};
struct TriggerSplashEvent {
    GridVector TargetPos;
};
struct GoodNightAbilityResolvedEvent {};  // a worker has slept itself a level higher

struct UIShowAbilityActivationPopupEvent {
    ElementId WumbleId, AbilityId;
    Callback<> OnComplete;
    CancelToken CancellationToken;
};
