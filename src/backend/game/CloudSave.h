#pragma once
#include "backend/api/ICloudSave.h"
#include "engine/base/scope.h"
#include "engine/data/content.h"

class NetworkCheck;
class TollmarkPlayfabService;
struct TollmarkPlayfabSettings;

// Keeps a copy of the save among the player's data on the backend, whole or in parts, and every few days a second one.
class CloudSave : public Living, public ICloudSave {
public:
    ~CloudSave() override { end(); }

    static std::vector<std::string> KeysToDownload();  // the login brings their values

    Task<bool> TriggerSyncData(SaveData saveData, DateTime nowTime, std::string source, bool forceSync,
                               bool instant) override;
    bool IsSyncing() const override { return _syncsInProgress > 0; }
    Task<SaveData> GetServerSaveData() override;

private:
    Task<bool> Sync(SaveData saveData, DateTime nowTime, std::string source, bool instant);
    Task<> Upload(SaveData saveData);
    Task<> UploadChangedParts(SaveData saveData);
    Task<> UploadBackup(SaveData saveData, DateTime nowTime);
    std::vector<std::string> StoredKeys() const;

    Asset<TollmarkPlayfabSettings> _settings{"backend/TollmarkPlayfabSettings"};
    Inject<TollmarkPlayfabService> _backend;
    Inject<NetworkCheck> _networkCheck;

    int _syncsInProgress = 0;
    int _instantSyncs = 0;                 // so many have begun; each cancels all before it
    double _nextAutoSync = 0;              // in the game's time
    Json _uploadedParts = Json::object();  // what the cloud has, as far as this run knows
};
