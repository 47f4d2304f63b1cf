#pragma once
#include "core/save/GetSaveDataEvent.h"
#include "core/save/data/CampaignData.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/base/living.h"
#include "level/api/MiningGameMessages.h"

// Says which parts of the game the player has reached. So far that is the income of buildings, with the first level.
class SystemUnlockingService : public Living {
public:
    SystemUnlockingService() {
        on([this](const GetSaveDataEvent& sections) { _saveData = sections.GetSaveData<SystemUnlockSaveData>(); });
        on([this](const LevelStartedEvent&) {
            if (!_saveData || CheckIsUnlocked(SystemUnlockingTypes::BuildingIncome)) return;
            _saveData->UnlockedSystems.push_back(SystemUnlockingTypes::BuildingIncome);
            publish(SystemsUpdatedEvent());
        });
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
