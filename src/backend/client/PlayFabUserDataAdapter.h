#pragma once
#include "backend/client/EntityFiles.h"
#include "engine/data/fields.h"

class PlayFabServerAdapter;
class ServerService;

// The backend's storage types for player data. ObjectData is small and fast, UserData is larger and slower, and
// FileData is the slowest.
ENUM(UserDataStorageType, ObjectData, UserData, FileData)

// Saves and loads the player's data on the backend. Saves run one at a time. If enabled in the settings, changed values
// are reported to the backend. Saving and loading throw if the backend rejects the request or cannot be reached.
class PlayFabUserDataAdapter : public LivingObject {
public:
    PlayFabUserDataAdapter(ServerService& serverService, PlayFabServerAdapter& server)
        : _serverService(serverService), _server(server) {}
    ~PlayFabUserDataAdapter() override { end(); }

    Task<> SaveAsync(std::string key, Json data, UserDataStorageType storageType = UserDataStorageType::UserData,
                     std::string saveReason = "");
    // Saves all members of `objects` atomically.
    Task<> SaveAllAsync(Json objects, UserDataStorageType storageType = UserDataStorageType::UserData,
                        std::string saveReason = "");
    // Returns the values of `keys`, as an object. Returns all values if `keys` is empty or `storageType` is ObjectData.
    Task<Json> LoadAllAsync(UserDataStorageType storageType, std::vector<std::string> keys = {});
    void ClearDataCache();

    EntityFiles Files;

private:
    Task<> Write(TextMap texts, UserDataStorageType storageType);
    Task<TextMap> Read(UserDataStorageType storageType, std::vector<std::string> keys);
    void UpdateDataCache(UserDataStorageType storageType, Json values, const std::string* changeReason);

    ServerService& _serverService;
    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
    // The most recently saved or loaded values, by storage type and key.
    std::map<std::pair<UserDataStorageType, std::string>, Json> _dataCache;
};
