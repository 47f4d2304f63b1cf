#include "core/time/GameStateHold.h"

#include "core/time/GameStateMessages.h"
#include "engine/base/message.h"

GameStateHold::GameStateHold(GameStateTypes state)
    : Hold([](int number) { publish(UpdateGameStateEvent{.ReturnToLastState = true, .HoldNumber = number}); }) {
    publish(UpdateGameStateEvent{.GameState = state, .HoldNumber = Number()});
}
