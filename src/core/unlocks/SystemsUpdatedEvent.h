#pragma once
#include "core/types/GameStateTypes.h"

struct UnlockSystemEvent {  // unlocks a part of the game immediately, regardless of the level
    SystemUnlockingTypes SystemToUnlock{};
};
struct SystemsUpdatedEvent {};  // published when parts of the game may have been unlocked or locked
