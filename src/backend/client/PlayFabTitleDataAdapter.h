#pragma once
#include <functional>
#include <optional>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/json.h"
#include "outside/BackendRecords.h"

class IBackendClient;
class PlayFabServerAdapter;

// Options for loading the title data. This game uses the defaults.
struct TitleDataLoadOptions {
    std::string CatalogHash;  // the title data key that stores the catalog's hash
    // Returns the new name of a key, or nullopt to keep its name.
    std::function<std::optional<std::string>(const std::string& key)> ProcessDataKeyFunc;
    // The keys that LoadAllAsync downloads; empty for all. Keys listed here are also read from the data cache.
    std::vector<std::string> LoadKeys;
};

// Downloads and stores the title data: named JSON values that are the same for all players.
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
