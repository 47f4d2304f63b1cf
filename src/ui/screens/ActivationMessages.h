#pragma once
#include <string>

#include "core/shared/GridVector.h"

// Buttons in the level open popups in which the player activates what stands there.

struct UIShowCheckpointActivatePopupEvent {
    GridVector IdPos;
    bool CanOpen = false;
    std::string ManualCardUnlocked;  // a card's id
};
struct UIShowEndLevelActivatePopupEvent {
    GridVector IdPos;
    bool CanOpen = false;
};
struct UIShowFactoryActivatePopupEvent {
    GridVector IdPos;
};
struct UIShowFactoryAutomatePopupEvent {
    GridVector IdPos;
};

ENUM(ActivationObjectTypes, Factory, Checkpoint, Gate, MetaObstacle)
struct ActivationFromUiEvent {
    GridVector ObjectIdPos;
    ActivationObjectTypes ObjectType{};
};
struct AutomateFactoryFromUIEvent {
    GridVector objectIdPos;
};
