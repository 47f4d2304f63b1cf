#pragma once
#include "core/types/GameStateTypes.h"

// Enters a game state or, with ReturnToLastState, leaves it. For a temporary state, use GameStateHold, which publishes
// both messages.
struct UpdateGameStateEvent {
    GameStateTypes GameState = GameStateTypes::MainGameplay;
    bool ReturnToLastState = false;
    int HoldNumber = 0;
};

struct GameStateUpdatedEvent {
    GameStateTypes NewGameState{}, PreviousGameState{};
};
