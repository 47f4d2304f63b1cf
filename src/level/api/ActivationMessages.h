#pragma once
#include <optional>
#include <string>

#include "core/types/GridVector.h"
#include "engine/base/callback.h"
#include "rewards/api/RewardResultsList.h"

// These messages open the popups for buildings and gates.

struct UIShowCheckpointActivatePopupEvent {
    GridVector IdPos;
    bool CanOpen = false;
    std::string ManualCardUnlocked;  // ID of the card that the gate unlocks; may be empty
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

// Asks the player to confirm leaving the level despite unclaimed rewards or a running race.
struct UIShowUnclaimedRewardsPopupEvent {
    GridVector IdPos;
    bool HasUnclaimedRewards = false, HasCoopRaceActive = false;
    Callback<> OnConfirm;
    std::optional<GridVector> FirstUnclaimed;  // the cell that the camera moves to if the player stays
    bool MustBeDugOut = false;                 // whether the reward at FirstUnclaimed is still inside an obstacle
    // distinct icons of the unclaimed rewards; rewards ready to collect come first
    std::vector<std::string> UnclaimedIcons;
};
struct StayedForRewardEvent {
    GridVector Place;
};

ENUM(ActivationObjectTypes, Factory, Checkpoint, Gate, MetaObstacle)
// Sent by the activation popups, right before ActivationFromUiEvent. When the player opens a gate, the bone race uses
// this event to award a bone or to count the gate.
struct PreActivationFromUiEvent {
    GridVector ObjectIdPos;
    ActivationObjectTypes ObjectType{};
    RewardResultsList& Won;  // output parameter; the bone race adds its rewards here
};
struct ActivationFromUiEvent {
    GridVector ObjectIdPos;
    ActivationObjectTypes ObjectType{};
    RewardResultsList Won{};
};
struct AutomateFactoryFromUIEvent {
    GridVector objectIdPos;
};
