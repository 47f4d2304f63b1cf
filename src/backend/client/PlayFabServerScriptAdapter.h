#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"

class IBackendClient;
class PlayFabServerAdapter;

// Tells a function on the backend which build calls it.
struct AzureRequestCommon {
    std::string Version, ScriptVersion, CatalogVersion, TitleDataVersion;
    FIELDS(Version, ScriptVersion, CatalogVersion, TitleDataVersion)
};

// Runs functions on the backend, never while the player's data is being changed there.
class PlayFabServerScriptAdapter : public LivingObject {
public:
    explicit PlayFabServerScriptAdapter(PlayFabServerAdapter& server) : _server(server) {}
    ~PlayFabServerScriptAdapter() override { end(); }

    // Runs the function and returns its result, an object. A failure is logged, published as a CloudscriptErrorEvent
    // and thrown.
    Task<Json> ExecuteFunctionAsync(std::string functionName, Json arguments = {});
    AzureRequestCommon NewRequest() const;

private:
    Task<Json> Execute(std::string functionName, Json arguments);

    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
};
