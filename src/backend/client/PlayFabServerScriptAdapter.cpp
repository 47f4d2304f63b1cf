#include "backend/client/PlayFabServerScriptAdapter.h"

#include "backend/client/BackendEvents.h"
#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "core/GameVersion.h"
#include "outside/BackendClient.h"

AzureRequestCommon PlayFabServerScriptAdapter::NewRequest() const {
    const PlayFabVersionLookup& versions = _server.PlayFabVersion;
    return {GameVersion::Number(), versions.ServerScriptVersion, versions.CatalogVersion, versions.TitleDataVersion};
}

Task<Json> PlayFabServerScriptAdapter::ExecuteFunctionAsync(std::string functionName, Json arguments) {
    co_await _server.Authentication.VerifyLoggedIn();
    const MainThreadLock::Holding lock =
        co_await _server.UpdatePlayFabDataLock.Lock(format("Execute function '{}'", functionName));
    Log(*this, "Execute Azure Function: {}", functionName);
    if (_server.Authentication.PlayerEntity().empty()) LogWarning(*this, "PlayerEntity is null.");
    try {
        co_return co_await Execute(std::move(functionName), std::move(arguments));
    } catch (const std::exception& error) {
        LogError(*this, "We hit a cloud script error: {}", error.what());
        publish(CloudscriptErrorEvent());
        throw;
    }
}

Task<Json> PlayFabServerScriptAdapter::Execute(std::string functionName, Json arguments) {
    const Answer<ExecuteFunctionResult> answer = co_await _client->ExecuteFunction(functionName, std::move(arguments));
    VerifyPlayFabError(answer.Error);
    if (const auto& failure = answer.Result.Error) {
        const std::string message = failure->Message + "\n" + failure->StackTrace;
        LogError(*this, "{}", message);
        throw Error(message);
    }
    const Json& result = answer.Result.FunctionResult;
    if (result.isNull()) co_return Json::object();
    if (!result.isObject()) throw Error("The result of {} is no object: {}", functionName, result.write());
    Log(*this, "Result: {}", result.write());
    co_return result;
}
