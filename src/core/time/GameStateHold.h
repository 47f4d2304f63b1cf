#pragma once
#include "core/types/GameStateTypes.h"
#include "core/util/Hold.h"

// Puts the game into a state for as long as it is kept; then the game is in the one before again.
//     const GameStateHold state(GameStateTypes::ChestOpening);
// A return to MainGameplay, as at every level's start, ends all holds.
class [[nodiscard]] GameStateHold : public Hold {
public:
    GameStateHold() = default;
    explicit GameStateHold(GameStateTypes state);
};
