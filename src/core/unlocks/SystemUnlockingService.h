#pragma once
#include "core/save/data/Record.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/base/scope.h"

class CampaignProgress;
class GetSaveDataEvent;
class IPlayerDataService;
class IRemoteFeatureLocks;
struct SystemUnlockingSettings;
struct SystemUnlockSaveData;

// Says which parts of the game the player may use. Most parts unlock at a level of the campaign that is being played,
// whose save remembers them. The campaign's settings or the backend can still keep a part locked.
class SystemUnlockingService : public LivingObject {
public:
    SystemUnlockingService();

    bool CheckIsUnlocked(SystemUnlockingTypes system) const;        // false until the save is handed out
    bool CheckIsUnlockedAtHome(SystemUnlockingTypes system) const;  // in the main campaign, also during an event
    bool CheckIsForceLocked(SystemUnlockingTypes system) const;
    // Returns the level at which the part unlocks, counted from 1; -1 when no level unlocks it, or it is kept locked.
    int GetUnlockLevel(SystemUnlockingTypes system) const;

    // These members are for testers.
    void ToggleSystemUnlocks(SystemUnlockingTypes system);
    bool BlockRemoteLockingFeatures = false;  // ignores the locks of the settings and the backend

private:
    void TakeSaveData(const GetSaveDataEvent& sections);
    void SaveDataLoaded();
    void NewLevelLoaded();
    void UnlockSystem(SystemUnlockingTypes system);

    Inject<CampaignProgress> _campaignProgress;
    Inject<IPlayerDataService> _playerDataService;
    const SystemUnlockingSettings& _settings;
    const IRemoteFeatureLocks* _remoteLocks;  // null without a backend
    Saved<SystemUnlockSaveData> _saveData;
};
