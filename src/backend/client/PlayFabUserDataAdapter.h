#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/json.h"

class IBackendClient;
class MainThreadLock;
class PlayFabServerAdapter;

// Stores values of the player on the backend, one save after the other.
class PlayFabUserDataAdapter : public Living {
public:
    explicit PlayFabUserDataAdapter(PlayFabServerAdapter& server) : _server(server) {}
    ~PlayFabUserDataAdapter() override { end(); }

    // Throws when the backend refuses or cannot be reached; nothing has changed there then, as far as it is known.
    Task<> SaveAsync(std::string key, Json data, std::string saveReason = "");
    Task<> SaveAllAsync(Json objects, std::string saveReason = "");  // all members of the object or none

private:
    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
};
