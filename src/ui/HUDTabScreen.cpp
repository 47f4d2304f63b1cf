#include "ui/HUDTabScreen.h"

#include "core/time/GameStateMessages.h"
#include "engine/canvas/group.h"
#include "engine/scene/prefab.h"

CONTENT(HUDTabScreen, UniqueBackgroundGroups, _gameState)

void HUDTabScreen::PreActiveEnter() { publish(UpdateGameStateEvent{.GameState = _gameState}); }
