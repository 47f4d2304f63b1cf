#pragma once
#include <optional>
#include <string>

#include "core/types/GridVector.h"
#include "engine/base/callback.h"
#include "rewards/api/RewardResultsList.h"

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
struct UIShowUnclaimedRewardsPopupEvent {  // before the player leaves the level
    GridVector IdPos;
    bool HasUnclaimedRewards = false, HasCoopRaceActive = false;
    Callback<> OnConfirm;
    std::optional<GridVector> FirstUnclaimed;  // whoever stays is led there
    bool MustBeDugOut = false;                 // it still lies in an obstacle
    std::vector<std::string> UnclaimedIcons;   // one for each kind, the best first
};
struct StayedForRewardEvent {
    GridVector Place;
};

ENUM(ActivationObjectTypes, Factory, Checkpoint, Gate, MetaObstacle)
struct PreActivationFromUiEvent {  // right before ActivationFromUiEvent, for those who count gates
    GridVector ObjectIdPos;
    ActivationObjectTypes ObjectType{};
    RewardResultsList& Won;  // a race adds here what the gate wins in it
};
struct ActivationFromUiEvent {
    GridVector ObjectIdPos;
    ActivationObjectTypes ObjectType{};
    RewardResultsList Won{};
};
struct AutomateFactoryFromUIEvent {
    GridVector objectIdPos;
};
