#pragma once
#include "backend/api/ICloudSave.h"
#include "engine/base/scope.h"
#include "engine/data/content.h"
#include "outside/BackendRecords.h"

class IBackendClient;
class NetworkCheck;
class TollmarkPlayfabService;
struct TollmarkPlayfabSettings;

// Keeps a copy of the save among the player's data on the backend, whole or in parts, and beside it a backup, which is
// renewed every few days.
class CloudSave : public LivingObject, public ICloudSave {
public:
    ~CloudSave() override { end(); }

    static std::vector<std::string> KeysToDownload();  // returns the keys whose values a login must bring

    Task<bool> TriggerSyncData(SaveData saveData, DateTime nowTime, std::string source, bool forceSync,
                               bool instant) override;
    bool IsSyncing() const override { return _syncsInProgress > 0; }
    Task<SaveData> GetServerSaveData() override;
    // Returns the save of the player who has linked that account. This device stays logged in as before.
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
    int _instantSyncs = 0;                 // the number of instant syncs so far; each stops the syncs before it
    double _nextAutoSync = 0;              // when the next automatic sync may begin, in the game's time
    Json _uploadedParts = Json::object();  // the parts that the cloud has, as far as this run knows
};
