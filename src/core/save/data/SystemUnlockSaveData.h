#pragma once
#include "core/types/GameStateTypes.h"

struct SystemUnlockSaveData {
    std::vector<SystemUnlockingTypes> UnlockedSystems;
    FIELDS("A", UnlockedSystems)
};
