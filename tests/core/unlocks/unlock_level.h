#pragma once
#include "core/unlocks/SystemUnlockingSettings.h"

// Returns the level that unlocks a feature, for use as Player::level.
inline int levelWith(SystemUnlockingTypes system) {
    return Asset<SystemUnlockingSettings>("settings/core/Unlocks")->GetUnlockLevel(system);
}
