#pragma once
#include "core/types/GameStateTypes.h"

struct UnlockSystemEvent {  // unlocks a part of the game at once, whatever the level
    SystemUnlockingTypes SystemToUnlock{};
};
struct SystemsUpdatedEvent {};  // the player may have reached another part of the game
