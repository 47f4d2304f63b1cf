#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"

class IBackendClient;
class PlayFabServerAdapter;

// The version information that this build sends to cloud functions.
struct AzureRequestCommon {
    std::string Version, ScriptVersion, CatalogVersion, TitleDataVersion;
    FIELDS(Version, ScriptVersion, CatalogVersion, TitleDataVersion)
};

// Runs cloud functions, one at a time and never while player data is being saved.
class PlayFabServerScriptAdapter : public LivingObject {
public:
    explicit PlayFabServerScriptAdapter(PlayFabServerAdapter& server) : _server(server) {}
    ~PlayFabServerScriptAdapter() override { end(); }

    // Runs the function and returns its result, a JSON object. If the function fails, logs the error, publishes a
    // CloudscriptErrorEvent and throws.
    Task<Json> ExecuteFunctionAsync(std::string functionName, Json arguments = {});
    AzureRequestCommon NewRequest() const;

private:
    Task<Json> Execute(std::string functionName, Json arguments);

    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
};
