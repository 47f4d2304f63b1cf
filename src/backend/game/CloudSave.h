#pragma once
#include "backend/api/ICloudSave.h"
#include "engine/base/scope.h"
#include "engine/data/content.h"
#include "outside/BackendRecords.h"

class IBackendClient;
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
    // The game of whoever has linked that account, though this device goes on with its own.
    Task<SaveData> GetSaveOfAccount(LoginKinds kind, std::string token);

private:
    Task<bool> Sync(SaveData saveData, DateTime nowTime, std::string source, bool instant);
    Task<> InTime(Task<> upload);
    Task<> Upload(SaveData saveData);
    Task<> UploadChangedParts(SaveData saveData);
    Task<> UploadBackup(SaveData saveData, DateTime nowTime);
    std::vector<std::string> StoredKeys(const TextMap& stored) const;
    Task<SaveData> LoadBackup();

    Asset<TollmarkPlayfabSettings> _settings{"backend/TollmarkPlayfabSettings"};
    Inject<TollmarkPlayfabService> _backend;
    Inject<NetworkCheck> _networkCheck;
    Inject<IBackendClient> _client;

    int _syncsInProgress = 0;
    int _instantSyncs = 0;                 // so many have begun; each cancels all before it
    double _nextAutoSync = 0;              // in the game's time
    Json _uploadedParts = Json::object();  // what the cloud has, as far as this run knows
};
