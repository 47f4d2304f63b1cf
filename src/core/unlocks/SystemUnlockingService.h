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

// Manages which parts of the game are unlocked in the current campaign, and stores them in its save. Parts usually
// unlock at a certain level. The campaign's settings or the backend can force a part to stay locked.
class SystemUnlockingService : public LivingObject {
public:
    SystemUnlockingService();

    bool CheckIsUnlocked(SystemUnlockingTypes system) const;        // false until the save is available
    bool CheckIsUnlockedAtHome(SystemUnlockingTypes system) const;  // checks the main campaign, even during an event
    bool CheckIsForceLocked(SystemUnlockingTypes system) const;
    // Returns the level at which the part unlocks, counted from 1, or -1 if no level unlocks it or it is forced to stay
    // locked.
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
    const IRemoteFeatureLocks* _remoteLocks;  // null if none is registered, as in some tests
    Saved<SystemUnlockSaveData> _saveData;
};
