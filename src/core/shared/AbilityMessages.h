#pragma once
#include "core/shared/BusyHandlers.h"
#include "core/shared/ElementId.h"
#include "core/shared/GridVector.h"
#include "engine/task.h"

// What happens to the abilities of collected Wumbles.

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

struct UIShowAbilityActivationPopupEvent {
    ElementId WumbleId, AbilityId;
    Callback<> OnComplete;
    CancelToken CancellationToken;
};
