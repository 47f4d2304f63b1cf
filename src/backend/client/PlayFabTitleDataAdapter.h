#pragma once
#include <functional>
#include <optional>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/json.h"
#include "outside/BackendRecords.h"

class IBackendClient;
class PlayFabServerAdapter;

// Lets a game load only some of the title data, or rename it. This game does neither.
struct TitleDataLoadOptions {
    std::string CatalogHash;  // the key whose value changes with the catalog
    // Returns the key's new name, if any.
    std::function<std::optional<std::string>(const std::string& key)> ProcessDataKeyFunc;
    // The keys to load, or none for all; these are also looked for in the data cache.
    std::vector<std::string> LoadKeys;
};

// Holds what the game's operators say to all players: JSON values by name, as they were loaded last.
class PlayFabTitleDataAdapter : public LivingObject {
public:
    explicit PlayFabTitleDataAdapter(PlayFabServerAdapter& server) : _server(server) {}
    ~PlayFabTitleDataAdapter() override { end(); }

    TitleDataLoadOptions LoadOptions;  // must be set before ServerService::Initialise

    const Json& Data() const { return _data; }
    Task<> LoadAllAsync();  // downloads the data again
    void LoadAllFromLoginResult();

private:
    void Load(const TextMap& texts);

    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
    Json _data = Json::object();
};
