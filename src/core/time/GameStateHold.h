#pragma once
#include "core/types/GameStateTypes.h"
#include "core/util/Hold.h"

// Puts the game into a state for the lifetime of this hold (RAII), then restores the previous state:
//     const GameStateHold state(GameStateTypes::ChestOpening);
// Entering MainGameplay, as every level does when it starts, ends all holds.
class [[nodiscard]] GameStateHold : public Hold {
public:
    GameStateHold() = default;
    explicit GameStateHold(GameStateTypes state);
};
