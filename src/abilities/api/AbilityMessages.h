#pragma once
#include <memory>

#include "core/config/ElementId.h"
#include "core/types/GridVector.h"
#include "core/util/HandlerCompletion.h"
#include "engine/base/task.h"

class AbilityResult;

// These messages tell what happens to the abilities of collected Wumbles.

// Wumbles with abilities were activated or deactivated, or an upgrade has unlocked an ability.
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

// Published when a Wumble is about to appear for an ability or a magic obstacle, and when that display has ended. A
// listener that keeps a copy of this message delays the beginning.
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
struct GoodNightAbilityResolvedEvent {};  // Good Night's Sleep has raised a worker's level

struct UIShowAbilityActivationPopupEvent {
    ElementId WumbleId, AbilityId;
    Callback<> OnComplete;
    CancelToken CancellationToken;
};
