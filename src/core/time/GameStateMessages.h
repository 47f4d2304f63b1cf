#pragma once
#include "core/types/GameStateTypes.h"

// Popups and screens publish this when they open, and again with ReturnToLastState when they close.
struct UpdateGameStateEvent {
    GameStateTypes GameState = GameStateTypes::MainGameplay;
    bool ReturnToLastState = false;
};

struct GameStateUpdatedEvent {
    GameStateTypes NewGameState{}, PreviousGameState{};
};
