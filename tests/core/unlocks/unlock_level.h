#pragma once
#include "core/unlocks/SystemUnlockingSettings.h"

// The level that brings a part of the game, for Player::level.
inline int levelWith(SystemUnlockingTypes system) {
    return Asset<SystemUnlockingSettings>("settings/core/Unlocks")->GetUnlockLevel(system);
}
