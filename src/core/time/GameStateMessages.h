#pragma once
#include "core/types/GameStateTypes.h"

// Enters a state or, with ReturnToLastState, leaves it. To enter a state for a while, keep a GameStateHold: it
// publishes both messages.
struct UpdateGameStateEvent {
    GameStateTypes GameState = GameStateTypes::MainGameplay;
    bool ReturnToLastState = false;
    int HoldNumber = 0;
};

struct GameStateUpdatedEvent {
    GameStateTypes NewGameState{}, PreviousGameState{};
};
