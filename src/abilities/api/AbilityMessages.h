#pragma once
#include <memory>

#include "core/config/ElementId.h"
#include "core/types/GridVector.h"
#include "core/util/HandlerCompletion.h"
#include "engine/base/task.h"

class AbilityResult;

// Published when Wumbles with abilities are activated or deactivated, or when an upgrade unlocks an ability.
struct ActiveAbilitiesUpdatedEvent {};

struct AbilityTriggeredEvent {  // an ability has triggered, but nothing is shown or applied yet
    ElementId HolderId, AbilityId;
    std::shared_ptr<AbilityResult> Result;
};
struct AbilityResolvedEvent {  // an ability has just taken effect
    ElementId HolderId, AbilityId;
    std::shared_ptr<AbilityResult> Result;
};

struct AbilityHolderLevelChangedEvent {
    ElementId HolderId;
    int PreviousLevel = 0, NewLevel = 0;
};

// Published before and after a Wumble's popup or animation, when the Wumble uses an ability or breaks a magic obstacle.
// A listener can delay the start by keeping a copy of the `Starting` message.
ENUM(VisualisationState, Starting, Finishing)
struct AbilityVisualisationStateUpdatedEvent {
    ElementId HolderId, AbilityId;
    VisualisationState State{};
    HandlerCompletion Handlers;
};

struct TriggerShardSmashEvent {
    GridVector IdPos;
};
struct TriggerSplashEvent {
    GridVector TargetPos;
};
struct GoodNightAbilityResolvedEvent {};  // the Good Night's Sleep ability has changed a worker's level

struct UIShowAbilityActivationPopupEvent {
    ElementId WumbleId, AbilityId;
    Callback<> OnComplete;
    CancelToken CancellationToken;
};
