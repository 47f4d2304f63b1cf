#pragma once
#include "backend/client/EntityFiles.h"
#include "engine/data/fields.h"

class PlayFabServerAdapter;
class ServerService;

// Where the backend keeps a value: small and fast, large and moderate, large and slow.
ENUM(UserDataStorageType, ObjectData, UserData, FileData)

// Stores values of the player on the backend, one save after the other, and loads them. Where the settings want it, it
// reports how a save has changed a value. Its operations throw when the backend refuses or cannot be reached.
class PlayFabUserDataAdapter : public Living {
public:
    PlayFabUserDataAdapter(ServerService& serverService, PlayFabServerAdapter& server)
        : _serverService(serverService), _server(server) {}
    ~PlayFabUserDataAdapter() override { end(); }

    Task<> SaveAsync(std::string key, Json data, UserDataStorageType storageType = UserDataStorageType::UserData,
                     std::string saveReason = "");
    // All members of the object or none.
    Task<> SaveAllAsync(Json objects, UserDataStorageType storageType = UserDataStorageType::UserData,
                        std::string saveReason = "");
    // An object with the values of these keys; with all for no keys, and always of ObjectData.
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
    std::map<std::pair<UserDataStorageType, std::string>, Json> _dataCache;  // as they were stored or loaded last
};
