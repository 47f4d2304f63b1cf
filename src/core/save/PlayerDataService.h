#pragma once
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveFile.h"
#include "core/save/SaveScheduler.h"

class ActiveCampaign;
class DateTime;
class IApplicationService;
class IBackendSessionInfo;
class ICloudSave;
class ITimeService;
class Preferences;
struct SaveVersion;

// Owns the save. Services modify their sections of it in place, and request a save with SaveGameEvent.
class PlayerDataService : public LivingObject, public IPlayerDataService {
public:
    PlayerDataService();
    ~PlayerDataService() override { end(); }

    static inline PerGame<bool> ResettingSaveData = false;  // set once a save is deleted or replaced; blocks saving

    static std::string GenerateUniqueId(int length);
    const std::string& SaveFilePath() const { return _saveFile.Path; }
    bool BlockSaving() const;  // testers can turn off saving
    void SetBlockSaving(bool block);

    SaveData* GetSaveData() override { return _saveData.PlayerAccountData ? &_saveData : nullptr; }
    Task<SaveData*> WaitForSaveData() override;
    Task<> LoadLocalSaveFile() override;
    // Continues with the local save while the backend is unreachable, at startup or later. Cloud saves resume once the
    // backend is reachable again. Returns false if there is no intact save to continue with.
    bool DoWithoutCloud();
    Task<bool> SetNewOrGetSaveDataIfNull() override;
    void LoadLevelData() override;
    void ResetSaveDataLock() override { _saveScheduler.EndLocks(); }
    bool IsAllowedToSave() const override { return !_saveScheduler.IsLocked() && !_saveScheduler.IsInTransaction(); }
    Task<bool> WaitUntilSaved() override;
    std::string GetPlayerId() override;
    void KeepCopyOfSave(std::string_view reason) override { _saveFile.KeepCopy(reason); }
    void KeepCopyOf(const SaveData& save, std::string_view reason) override { _saveFile.KeepCopyOf(save, reason); }
    Task<> ClearData() override;
    Task<> LocalClearData() override;
    Task<> CloudClearData();
    // Replaces this game with `save`. If that succeeds, quits the program.
    Task<> ReplaceSaveAndQuit(SaveData save);

private:
    void Save(const SaveGameEvent& request);
    bool CanSave() { return GetSaveData() && !ResettingSaveData && !BlockSaving(); }
    Task<> SaveForTheEnd();
    void OnTimeUpdated();
    void OnTimeWatched(int64_t ticks);
    void CheckDates();
    void OnApplicationPaused(bool paused, bool);
    SaveData NewGame(SaveVersion version) const;
    SaveData ChooseSave(const SaveData& cloud);
    bool IsReplacedBy(const SaveData& cloud, const SaveData& local);
    Task<> JoinCloud(DateTime lastSaved);
    Task<bool> ReplaceSave(SaveData save);
    Task<bool> ClearCloud();
    Task<bool> BeginAnewInCloud(SaveData fresh);
    Task<> ClearWhatWasDeleted();

    Saved<struct CampaignData> Campaign() const;
    const void* FindSection(const char* type, bool forceMainCampaign) override;

    // Save() uploads the game only while the state is Joined. NotAskedYet: the cloud's save is still unknown, and may
    // replace this game. BeingCleared: the cloud still holds data that the player has deleted. In these two states
    // WaitUntilSaved returns false, so no purchase is confirmed.
    enum class CloudStates { Joined, NotAskedYet, BeingCleared };

    SaveData _saveData;       // has no account until startup has chosen a save
    SaveData _localSaveData;  // this device's save, until startup has chosen a save
    SaveGameSources _saveGameSource = SaveGameSources::NewSaveFile;
    CloudStates _cloud = CloudStates::Joined;
    int64_t _breakTicks = 0;  // time spent in the current break between two levels
    SaveScheduler _saveScheduler;
    Task<> _lastSave;

    SaveFile _saveFile;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<IApplicationService> _applicationService;
    Inject<ITimeService> _timeService;
    Inject<Preferences> _preferences;
    Inject<IBackendSessionInfo> _backendSession;
    Inject<ICloudSave> _cloudSave;
};
