#include "backend/client/PlayFabUserDataAdapter.h"

#include <cctype>

#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "backend/client/ServerService.h"
#include "backend/client/util/JsonHelper.h"
#include "backend/client/util/StringExtensions.h"
#include "outside/BackendClient.h"

static void checkStorageType(UserDataStorageType type, std::string_view complaint) {
    if (type < UserDataStorageType::ObjectData || type > UserDataStorageType::FileData) throw Error(complaint, type);
}

Task<> PlayFabUserDataAdapter::SaveAsync(std::string key, Json data, UserDataStorageType storageType,
                                         std::string saveReason) {
    Json objects = Json::object();
    objects.set(key, std::move(data));
    return SaveAllAsync(std::move(objects), storageType, std::move(saveReason));
}

Task<> PlayFabUserDataAdapter::SaveAllAsync(Json objects, UserDataStorageType storageType, std::string saveReason) {
    checkStorageType(storageType, "Unrecognised storage type in SaveAllAsync: {}");
    const std::string tier = enumName(storageType);
    const bool isFiles = storageType == UserDataStorageType::FileData;
    Log(*this, "Saving all async to {}.", tier);
    co_await _server.Authentication.VerifyLoggedIn();
    if (objects.members().empty())
        co_return LogWarning(*this, "Found no objects to save from for ({}), returning.", tier);

    const MainThreadLock::Holding lock =
        co_await _server.UpdatePlayFabDataLock.Lock(format("Save all {} for {}", tier, saveReason), isFiles ? 35 : 15);
    co_await _server.RateLimiter.WaitPlayFabReadyAsync(ApiCallType::EntityProfileUpdate);
    TextMap texts;
    std::string keys;
    for (const auto& [key, value] : objects.members()) {
        texts[key] = value.write(storageType == UserDataStorageType::ObjectData ? 2 : -1);
        keys += (keys.empty() ? "" : ", ") + key;
    }
    Log(*this, "Saving PlayFab data: {} ({})", keys, tier);
    try {
        Task<> writing = isFiles ? Files.Save(std::move(texts)) : Write(std::move(texts), storageType);
        co_await writing;
    } catch (const PlayFabAPIException&) {
        ClearDataCache();
        throw;
    }
    UpdateDataCache(storageType, std::move(objects), &saveReason);
    Log(*this, "Finished saving all async.");
}

Task<> PlayFabUserDataAdapter::Write(TextMap texts, UserDataStorageType storageType) {
    const auto send = [&] {
        return storageType == UserDataStorageType::ObjectData ? _client->SetObjects(texts)
                                                              : _client->UpdateUserData(texts);
    };
    try {
        co_return VerifyPlayFabError((co_await send()).Error);
    } catch (const ConnectionError& error) {
        LogWarning(*this, "Save user data {} failed with exception, retrying a second time.\n{}", enumName(storageType),
                   error.what());
    }
    VerifyPlayFabError((co_await send()).Error);
}

Task<Json> PlayFabUserDataAdapter::LoadAllAsync(UserDataStorageType storageType, std::vector<std::string> keys) {
    checkStorageType(storageType, "Failed to recognize UserDataStorageType in LoadAllAsync: {}");
    Log(*this, "Loading all async from {}.", enumName(storageType));
    co_await _server.Authentication.VerifyLoggedIn();
    Task<TextMap> reading = storageType == UserDataStorageType::FileData ? Files.Load(keys) : Read(storageType, keys);
    const TextMap texts = co_await reading;
    Json values = Json::object();
    for (const auto& [key, text] : texts) {
        std::string problem;
        if (!Json::parse(text, values.set(key, nullptr), problem)) throw Error("The player's '{}': {}", key, problem);
    }
    UpdateDataCache(storageType, values, nullptr);
    Log(*this, "Finished loading all async.");
    co_return values;
}

Task<TextMap> PlayFabUserDataAdapter::Read(UserDataStorageType storageType, std::vector<std::string> keys) {
    const auto ask = [&] {
        return storageType == UserDataStorageType::ObjectData ? _client->GetObjects() : _client->GetUserData(keys);
    };
    std::string problem;
    try {
        Answer<TextMap> answer = co_await ask();
        if (!answer.Error) co_return std::move(answer.Result);
        problem = answer.Error->Report();
    } catch (const ConnectionError& error) {
        problem = error.what();
    }
    LogWarning(*this, "Failed to load user objects, trying a second time\n{}", problem);
    Answer<TextMap> answer = co_await ask();
    VerifyPlayFabError(answer.Error);
    co_return std::move(answer.Result);
}

void PlayFabUserDataAdapter::ClearDataCache() {
    Log(*this, "Clearing data cache.");
    _dataCache.clear();
}

// Returns the differences between two values as lines of text, truncated after about 800 characters. Without
// DataUploadDiff, returns the whole new value.
static Json describeChanges(const Json& value, const Json& old, const LoggingSettings& settings) {
    if (!settings.DataUploadDiff) return value;
    Json lines = Json::list();
    size_t room = 800;
    const Json diff = JsonHelper::FindDiff(value, old, settings.DataUploadMaxDiffStringLength);
    for (const std::string& line : JsonHelper::CompressDiff(diff)) {
        const size_t length = CharacterCount(line);
        if (length > room) {
            lines.add(format("{}... Truncated (Length: {})", FirstCharacters(line, room), length));
            break;
        }
        lines.add(line);
        room -= length;
    }
    return lines;
}

// Caches the values that are now on the backend. If `changeReason` is set and the settings enable it, also reports
// changed values.
void PlayFabUserDataAdapter::UpdateDataCache(UserDataStorageType storageType, Json values,
                                             const std::string* changeReason) {
    const LoggingSettings& settings = _serverService.ClientSettings.LoggingSettings;
    for (auto& [key, value] : values.members()) {
        const auto [cached, isNew] = _dataCache.try_emplace({storageType, key});
        if (changeReason && settings.DataUploadLogsEnabled && !isNew && cached->second != value) {
            Json body = Json::object();
            body.set("ChangeReason", *changeReason);
            body.set("ChangedKey", key);
            body.set("ChangedStorageType", enumName(storageType));
            body.set("Changes", describeChanges(value, cached->second, settings));
            std::string name = key;
            std::erase_if(name, [](unsigned char letter) { return !std::isalnum(letter); });
            run(_serverService.WriteTelemetryEvent(std::move(body), "Data_Changed_" + name, "DataChange"));
        }
        cached->second = std::move(value);
    }
}
