#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/json.h"
#include "outside/BackendRecords.h"

class IBackendClient;
class PlayFabServerAdapter;

// What the game's operators say to all players: JSON values by name, as they were loaded last.
class PlayFabTitleDataAdapter : public Living {
public:
    explicit PlayFabTitleDataAdapter(PlayFabServerAdapter& server) : _server(server) {}
    ~PlayFabTitleDataAdapter() override { end(); }

    const Json& Data() const { return _data; }
    Task<> LoadAllAsync();  // afresh
    void LoadAllFromLoginResult();

private:
    void Load(const TextMap& texts);

    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
    Json _data = Json::object();
};
