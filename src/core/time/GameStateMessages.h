#pragma once
#include "core/types/GameStateTypes.h"

// Enters a state, or leaves one. Whoever means to leave it again keeps a GameStateHold, which publishes both.
struct UpdateGameStateEvent {
    GameStateTypes GameState = GameStateTypes::MainGameplay;
    bool ReturnToLastState = false;
    int HoldNumber = 0;
};

struct GameStateUpdatedEvent {
    GameStateTypes NewGameState{}, PreviousGameState{};
};
