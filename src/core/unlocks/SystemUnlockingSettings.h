#pragma once
#include "core/config/IDynamicConfig.h"
#include "core/types/GameStateTypes.h"
#include "engine/data/content.h"

struct SystemLevelUnlockData {
    SystemUnlockingTypes SystemToUnlock{};
    int LevelToUnlock = 0;  // counted from 1
    FIELDS(SystemToUnlock, LevelToUnlock)
};

// Says with which level of a campaign each part of the game unlocks. A part without a row waits for an
// UnlockSystemEvent.
struct SystemUnlockingSettings : AssetObject, IDynamicConfig {
    bool UnlockAllSystems = false;
    std::vector<SystemLevelUnlockData> AllSystemLevelUnlocks;
    std::vector<SystemUnlockingTypes> AllSystemsForcedLocked;  // stay locked even if the player has reached them

    int GetUnlockLevel(SystemUnlockingTypes system) const;  // -1 if no row lists the part

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
