#pragma once
#include "backend/api/ICloudSave.h"
#include "engine/base/scope.h"
#include "engine/data/content.h"
#include "outside/BackendRecords.h"

class IBackendClient;
class NetworkCheck;
class TollmarkPlayfabService;
struct TollmarkPlayfabSettings;

// Stores a copy of the save in the player's data on the backend, whole or in parts. Also stores a backup there, which
// is renewed every few days.
class CloudSave : public LivingObject, public ICloudSave {
public:
    ~CloudSave() override { end(); }

    static std::vector<std::string> KeysToDownload();  // returns the user data keys that the login must request

    Task<bool> TriggerSyncData(SaveData saveData, DateTime nowTime, std::string source, bool forceSync,
                               bool instant) override;
    bool IsSyncing() const override { return _syncsInProgress > 0; }
    Task<SaveData> GetServerSaveData() override;
    // Returns the save of the player who is linked to this account. Does not change who is logged in on this device.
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
    int _instantSyncs = 0;     // the number of instant syncs so far; each one supersedes the syncs before it
    double _nextAutoSync = 0;  // the earliest time of the next automatic sync, in seconds of game time
    Json _uploadedParts = Json::object();  // the parts of the save that are known to be in the cloud
};
