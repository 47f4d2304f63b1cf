#pragma once
#include "core/save/GetSaveDataEvent.h"
#include "core/save/data/CampaignData.h"
#include "engine/living.h"

// Says which parts of the game the player has reached. Nothing unlocks them yet.
class SystemUnlockingService : public Living {
public:
    SystemUnlockingService() {
        on([this](const GetSaveDataEvent& sections) { _saveData = sections.GetSaveData<SystemUnlockSaveData>(); });
    }
    bool CheckIsUnlocked(SystemUnlockingTypes system) const {
        if (!_saveData) return false;
        for (const SystemUnlockingTypes unlocked : _saveData->UnlockedSystems) {
            if (unlocked == system) return true;
        }
        return false;
    }

private:
    Saved<SystemUnlockSaveData> _saveData;
};
