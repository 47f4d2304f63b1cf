#pragma once
#include "core/save/ComingSave.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveFile.h"

class ActiveCampaign;
class DateTime;
class IApplicationService;
class ICloudSave;
class ICloudService;
class ITimeService;
class Preferences;
struct SaveVersion;

// Owns the save tree. Services change their sections of it in place and ask for a save with SaveGameEvent.
class PlayerDataService : public Living, public IPlayerDataService {
public:
    PlayerDataService();
    ~PlayerDataService() override { end(); }

    static inline PerGame<bool> ResettingSaveData = false;  // the data is being deleted: nothing is saved any more

    static std::string GenerateUniqueId(int length);
    const std::string& SaveFilePath() const { return _saveFile.Path; }
    bool BlockSaving() const;  // a tester's choice
    void SetBlockSaving(bool block);

    SaveData* GetSaveData() override { return _saveData.PlayerAccountData ? &_saveData : nullptr; }
    Task<SaveData*> WaitForSaveData() override;
    Task<> LoadLocalSaveFile() override;
    // The backend stays away, at the start or later: this device's save is played on, and the cloud joins when it can.
    // False without a save that can be played on.
    bool DoWithoutCloud();
    Task<bool> SetNewOrGetSaveDataIfNull() override;
    void LoadLevelData() override;
    void ResetSaveDataLock() override { _comingSave.EndLocks(); }
    bool IsAllowedToSave() const override { return !_comingSave.IsLocked() && !_comingSave.IsInOneSave(); }
    Task<bool> WaitUntilSaved() override;
    std::string GetPlayerId() override;
    void KeepCopyOfSave(std::string_view reason) override { _saveFile.KeepCopy(reason); }
    void KeepCopyOf(const SaveData& save, std::string_view reason) override { _saveFile.KeepCopyOf(save, reason); }
    Task<> ClearData() override;
    Task<> LocalClearData() override;
    Task<> CloudClearData();
    Task<> ReplaceSaveAndQuit(SaveData save);  // the next start finds it on this device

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

    // The cloud gets no save before it has been asked for its own, nor while it still has what is to be deleted. Until
    // then nobody can be sure of what was saved here, so no purchase is confirmed either.
    enum class CloudStates { Joined, NotAskedYet, BeingCleared };

    SaveData _saveData;       // without an account until it is chosen
    SaveData _localSaveData;  // what this device had at the start
    SaveGameSources _saveGameSource = SaveGameSources::NewSaveFile;
    CloudStates _cloud = CloudStates::Joined;
    int64_t _breakTicks = 0;  // how long the player has watched the game since the last frame of a level
    ComingSave _comingSave;
    Task<> _lastSave;

    SaveFile _saveFile;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<IApplicationService> _applicationService;
    Inject<ITimeService> _timeService;
    Inject<Preferences> _preferences;
    Inject<ICloudService> _cloudService;
    Inject<ICloudSave> _cloudSave;
};
