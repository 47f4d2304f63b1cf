#include "backend/client/PlayFabUserDataAdapter.h"

#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "outside/BackendClient.h"

Task<> PlayFabUserDataAdapter::SaveAsync(std::string key, Json data, std::string saveReason) {
    Json objects = Json::object();
    objects.set(key, std::move(data));
    return SaveAllAsync(std::move(objects), std::move(saveReason));
}

Task<> PlayFabUserDataAdapter::SaveAllAsync(Json objects, std::string saveReason) {
    co_await _server.Authentication.VerifyLoggedIn();
    if (objects.members().empty()) {
        LogWarning(*this, "Found no objects to save from for (UserData), returning.");
        co_return;
    }
    const MainThreadLock::Holding lock =
        co_await _server.UpdatePlayFabDataLock.Lock("Save all UserData for " + saveReason);
    TextMap data;
    std::string keys;
    for (const auto& [key, value] : objects.members()) {
        data[key] = value.write();
        keys += (keys.empty() ? "" : ", ") + key;
    }
    Log(*this, "Saving PlayFab data: {} (UserData)", keys);
    Answer<> answer;
    bool again = false;
    try {
        answer = co_await _client->UpdateUserData(data);
    } catch (const ConnectionError& error) {
        LogWarning(*this, "Save user data UserData failed with exception, retrying a second time.\n{}", error.what());
        again = true;
    }
    if (again) answer = co_await _client->UpdateUserData(std::move(data));
    VerifyPlayFabError(answer.Error);
    Log(*this, "Finished saving all async.");
}
