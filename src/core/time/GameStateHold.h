#pragma once
#include "core/types/GameStateTypes.h"
#include "core/util/Hold.h"

// Puts the game into a state for as long as this hold is kept. Then the previous state returns.
//     const GameStateHold state(GameStateTypes::ChestOpening);
// A return to MainGameplay, as at every level's start, ends all holds.
class [[nodiscard]] GameStateHold : public Hold {
public:
    GameStateHold() = default;
    explicit GameStateHold(GameStateTypes state);
};
