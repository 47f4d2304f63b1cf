#pragma once
#include <functional>
#include <optional>

#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/json.h"
#include "outside/BackendRecords.h"

class IBackendClient;
class PlayFabServerAdapter;

// For a game that wants only some of the title data, or under other names. This one does not.
struct TitleDataAdapterExtension {
    std::string CatalogHash;  // the key whose value changes with the catalog
    std::function<std::optional<std::string>(const std::string& key)> ProcessDataKeyFunc;  // its new name, if any
    std::vector<std::string> LoadKeys;  // all when empty; these are also looked for in the data cache
};

// What the game's operators say to all players: JSON values by name, as they were loaded last.
class PlayFabTitleDataAdapter : public Living {
public:
    explicit PlayFabTitleDataAdapter(PlayFabServerAdapter& server) : _server(server) {}
    ~PlayFabTitleDataAdapter() override { end(); }

    TitleDataAdapterExtension Extension;  // set before the start

    const Json& Data() const { return _data; }
    Task<> LoadAllAsync();  // afresh
    void LoadAllFromLoginResult();

private:
    void Load(const TextMap& texts);

    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
    Json _data = Json::object();
};
