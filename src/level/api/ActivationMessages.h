#pragma once
#include <optional>
#include <string>

#include "core/types/GridVector.h"
#include "engine/base/callback.h"
#include "rewards/api/RewardResultsList.h"

// These messages open the popups in which the player activates a building or opens a gate.

struct UIShowCheckpointActivatePopupEvent {
    GridVector IdPos;
    bool CanOpen = false;
    std::string ManualCardUnlocked;  // the id of the card that the gate unlocks, if any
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
struct UIShowUnclaimedRewardsPopupEvent {  // Asks whether the player really wants to leave the level.
    GridVector IdPos;
    bool HasUnclaimedRewards = false, HasCoopRaceActive = false;
    Callback<> OnConfirm;
    std::optional<GridVector> FirstUnclaimed;  // the cell that the camera shows if the player stays
    bool MustBeDugOut = false;                 // whether the reward on that cell is still hidden in an obstacle
    std::vector<std::string> UnclaimedIcons;   // one icon for each kind of reward, the best first
};
struct StayedForRewardEvent {
    GridVector Place;
};

ENUM(ActivationObjectTypes, Factory, Checkpoint, Gate, MetaObstacle)
struct PreActivationFromUiEvent {  // Sent right before ActivationFromUiEvent, for the bone race, which counts gates.
    GridVector ObjectIdPos;
    ActivationObjectTypes ObjectType{};
    RewardResultsList& Won;  // the bone race adds what the player gets in the race for this gate
};
struct ActivationFromUiEvent {
    GridVector ObjectIdPos;
    ActivationObjectTypes ObjectType{};
    RewardResultsList Won{};
};
struct AutomateFactoryFromUIEvent {
    GridVector objectIdPos;
};
