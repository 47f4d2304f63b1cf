#pragma once
#include "backend/client/EntityFiles.h"
#include "engine/data/fields.h"

class PlayFabServerAdapter;
class ServerService;

// The places where the backend can keep a value. ObjectData is small and fast, UserData is larger and slower, and
// FileData is the slowest.
ENUM(UserDataStorageType, ObjectData, UserData, FileData)

// Stores values of the player on the backend, one save after the other, and loads them. Where the settings want it, it
// reports how a save has changed a value. Its operations throw when the backend refuses or cannot be reached.
class PlayFabUserDataAdapter : public LivingObject {
public:
    PlayFabUserDataAdapter(ServerService& serverService, PlayFabServerAdapter& server)
        : _serverService(serverService), _server(server) {}
    ~PlayFabUserDataAdapter() override { end(); }

    Task<> SaveAsync(std::string key, Json data, UserDataStorageType storageType = UserDataStorageType::UserData,
                     std::string saveReason = "");
    // Saves all members of the object or, if that fails, none.
    Task<> SaveAllAsync(Json objects, UserDataStorageType storageType = UserDataStorageType::UserData,
                        std::string saveReason = "");
    // Returns an object with the values of these keys. Without keys, and for ObjectData, it has all values.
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
    // The values as they were stored or loaded last.
    std::map<std::pair<UserDataStorageType, std::string>, Json> _dataCache;
};
