#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/GameStateTypes.h"
#include "engine/data/content.h"

struct SystemLevelUnlockData {
    SystemUnlockingTypes SystemToUnlock{};
    int LevelToUnlock = 0;  // counted from 1
    FIELDS(SystemToUnlock, LevelToUnlock)
};

// The level of a campaign at which each part of the game unlocks. `UnlockAllSystems` and UnlockSystemEvent unlock parts
// regardless of their level.
struct SystemUnlockingSettings : AssetObject, IDynamicConfig {
    bool UnlockAllSystems = false;
    std::vector<SystemLevelUnlockData> AllSystemLevelUnlocks;
    std::vector<SystemUnlockingTypes> AllSystemsForcedLocked;  // stay locked even if their level is reached

    int GetUnlockLevel(SystemUnlockingTypes system) const;  // -1 if no row lists the part

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
