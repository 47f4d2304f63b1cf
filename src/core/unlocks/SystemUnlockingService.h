#pragma once
#include "core/save/data/Record.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/base/scope.h"

class GetSaveDataEvent;
class IPlayerDataService;
class IRemoteFeatureLocks;
class PlayerLevels;
struct SystemUnlockingSettings;
struct SystemUnlockSaveData;

// Says which parts of the game the player may use. They come with the levels of the campaign that is being played and
// are remembered in its save; the campaign's settings or the backend can keep one shut all the same.
class SystemUnlockingService : public Living {
public:
    SystemUnlockingService();

    bool CheckIsUnlocked(SystemUnlockingTypes system) const;        // false until the save is handed out
    bool CheckIsUnlockedAtHome(SystemUnlockingTypes system) const;  // in the main campaign, also during an event
    bool CheckIsForceLocked(SystemUnlockingTypes system) const;
    // Counted from 1; -1 when no level brings it, or it is kept shut.
    int GetUnlockLevel(SystemUnlockingTypes system) const;

    // For testers.
    void ToggleSystemUnlocks(SystemUnlockingTypes system);
    bool BlockRemoteLockingFeatures = false;  // lifts both kinds of force lock

private:
    void TakeSaveData(const GetSaveDataEvent& sections);
    void SaveDataLoaded();
    void NewLevelLoaded();
    void UnlockSystem(SystemUnlockingTypes system);

    Inject<PlayerLevels> _playerLevels;
    Inject<IPlayerDataService> _playerDataService;
    const SystemUnlockingSettings& _settings;
    const IRemoteFeatureLocks* _remoteLocks;  // null without a backend
    Saved<SystemUnlockSaveData> _saveData;
};
