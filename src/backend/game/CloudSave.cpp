#include "backend/game/CloudSave.h"

#include <tuple>

#include "backend/client/ServerService.h"
#include "backend/game/SavePartitions.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "backend/game/TollmarkPlayfabSettings.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/SaveVersion.h"
#include "core/util/NetworkCheck.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "outside/BackendClient.h"

// Keys of the player's data on the backend.
static constexpr const char *SaveDataKey = "SaveData", *BackupSaveData = "BackupSaveData";

static constexpr double DelaySyncing = 60;
static constexpr double UploadSeconds = 60;  // the timeout of an upload
static constexpr TimeSpan BackupInterval = TimeSpan::FromDays(5);

static PlayFabUserDataAdapter& PlayerData() { return ServerService::Server().UserData; }

std::vector<std::string> CloudSave::KeysToDownload() {
    std::vector<std::string> keys = SavePartitionKeys();
    keys.push_back(SaveDataKey);
    return keys;
}

Task<bool> CloudSave::TriggerSyncData(SaveData saveData, DateTime nowTime, std::string source, bool forceSync,
                                      bool instant) {
    co_await _backend->WaitForInitialized();
    if (!forceSync) {
        const double now = Game::current().time();
        if (now < _nextAutoSync) co_return false;
        _nextAutoSync = now + DelaySyncing;
    }
    co_return co_await Sync(std::move(saveData), nowTime, std::move(source), forceSync && instant);
}

Task<bool> CloudSave::Sync(SaveData saveData, DateTime nowTime, std::string source, bool instant) {
    if (IsSyncing() && !instant) co_return false;
    const ScopedFlag syncing(_syncsInProgress);
    if (instant) {
        ++_instantSyncs;
        _uploadedParts = Json::object();  // an earlier upload may still overwrite any part
    }
    const int instantSyncs = _instantSyncs;
    if (!instant) co_await frames(2);
    if (!co_await _networkCheck->CheckNetworkReachable(false) || instantSyncs != _instantSyncs) co_return false;

    logInfo("[TollmarkPlayfabService] Playfab save data synced.");
    bool stored = false;
    try {
        co_await InTime(Upload(saveData));
        stored = true;
        if (!saveData.PlayerAccountData || instantSyncs != _instantSyncs) co_return stored;
        ++saveData.PlayerAccountData->SaveVersion->PlayfabUpdatedCount;
        co_await InTime(UploadBackup(saveData, nowTime));
    } catch (const std::exception& error) {
        logWarning("Nolberg Error Playfab saving file: {} {}", source, error.what());
    }
    co_return stored;
}

Task<> CloudSave::InTime(Task<> upload) {
    if (co_await within(UploadSeconds, std::move(upload))) co_return;
    _uploadedParts = Json::object();  // the upload may still have reached the cloud
    throw Error("There was no answer in {} s", UploadSeconds);
}

Task<> CloudSave::Upload(SaveData saveData) {
    if (_settings->UsePartitionedSaveData)
        co_await UploadChangedParts(saveData);
    else
        co_await PlayerData().SaveAsync(SaveDataKey, toJson(saveData));
    if (!saveData.PlayerAccountData)  // the player has deleted their data, so the cloud copy must go too
        co_await ServerService::ClearSaveData();
}

Task<> CloudSave::UploadChangedParts(SaveData saveData) {
    Json parts = SplitSave(toJson(saveData));
    for (const std::string& key : SavePartitionKeys()) {
        if (parts[key] == _uploadedParts[key]) parts.remove(key);
    }
    co_await PlayerData().SaveAllAsync(parts);
    for (auto& [key, part] : parts.members()) _uploadedParts.set(key, std::move(part));
}

Task<> CloudSave::UploadBackup(SaveData saveData, DateTime nowTime) {
    SaveVersion& version = *saveData.PlayerAccountData->SaveVersion;
    const DateTime before = version.LastBackUpSaved;
    if (before >= nowTime - BackupInterval) co_return;
    version.LastBackUpSaved = nowTime;
    Json backup = toJson(saveData);
    version.LastBackUpSaved = before;  // only updated once the backup has been stored
    co_await PlayerData().SaveAsync(BackupSaveData, std::move(backup));
    version.LastBackUpSaved = nowTime;
}

// Returns a sort key for comparing stored saves: the newer save has the greater key.
static auto ProgressIn(const TextMap& stored, const std::vector<std::string>& keys) {
    SaveVersion version;
    for (const std::string& key : keys) {
        Json tree;
        std::string problem;
        if (!Json::parse(stored.at(key), tree, problem)) continue;
        const Json& found = tree["PlayerAccountData"]["SaveVersion"];
        if (found.isObject()) fromJson(version, found, {key, false});
    }
    return std::tuple(version.Deletions, version.SaveNumber, version.LoadedGameCount, version.SaveCount);
}

// Returns the user data keys that contain the save: a single key, or those of its parts. If the backend has both,
// returns the keys of the newer save.
std::vector<std::string> CloudSave::StoredKeys(const TextMap& stored) const {
    const bool isInParts = _settings->UsePartitionedSaveData;
    if (isInParts) logError("Partitioned save data is enabled! Ensure this is tested properly.");
    std::vector<std::string> whole = {SaveDataKey}, parts = SavePartitionKeys();
    for (auto* keys : {&whole, &parts})
        std::erase_if(*keys, [&](const std::string& key) { return !stored.contains(key); });
    if (whole.empty() || parts.empty()) return whole.empty() ? parts : whole;
    const auto ofWhole = ProgressIn(stored, whole), ofParts = ProgressIn(stored, parts);
    return ofParts > ofWhole || (ofParts == ofWhole && isInParts) ? parts : whole;
}

Task<SaveData> CloudSave::GetSaveOfAccount(LoginKinds kind, std::string token) {
    const Answer<LoginResult> answer =
        co_await _client->Login({.Kind = kind,
                                 .Identity = std::move(token),
                                 .InfoRequestParameters = {.UserDataKeys = KeysToDownload(), .GetUserData = true},
                                 .KeepCurrentPlayer = true});
    if (answer.Error) throw Error("{}", answer.Error->Report());
    const TextMap& stored = answer.Result.InfoResultPayload.UserData;
    SaveData save;
    for (const std::string& key : StoredKeys(stored)) fromJson(save, stored.at(key), {key, false});
    co_return save;
}

// Loads the backup, which may be a few days old. Returns an empty save if there is none.
Task<SaveData> CloudSave::LoadBackup() {
    const Answer<TextMap> stored = co_await _client->GetUserData({BackupSaveData});
    if (stored.Error) throw Error("{}", stored.Error->Report());
    SaveData save;
    const auto backup = stored.Result.find(BackupSaveData);
    if (backup == stored.Result.end()) co_return save;
    const bool isWhole = fromJson(save, backup->second, {BackupSaveData, false});
    logWarning("The backup of the save takes its place{}", isWhole ? "" : ", as far as it can be read");
    co_return save;
}

Task<SaveData> CloudSave::GetServerSaveData() {
    logInfo("[TollmarkPlayfabService] Trying to pull server save data.");
    co_await _backend->WaitForInitialized();
    const TextMap& stored = ServerService::User().DownloadedUserData;
    _uploadedParts = Json::object();  // another device may have changed the parts
    SaveData save;
    for (const std::string& key : StoredKeys(stored)) {
        const std::string& text = stored.at(key);
        Json tree;
        std::string problem = "it is no object";
        const bool isTree = Json::parse(text, tree, problem) && tree.isObject();
        // If a value cannot be read in full, save a copy under another key, because the next upload overwrites the
        // original.
        if (!isTree || !fromJson(save, tree, {key, false})) run(PlayerData().SaveAsync("Unreadable" + key, text));
        if (isTree) continue;
        logError("Error deserializing SaveData: {}", problem);
        co_return co_await LoadBackup();
    }
    logInfo("[TollmarkPlayfabService] Finished pulling server save data.");
    co_return save;
}
