#include "backend/remoteconfig/RemoteConfigService.h"

#include <algorithm>

#include "backend/api/RemoteConfigMessages.h"
#include "backend/remoteconfig/RemoteConfigSettings.h"
#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/DebugPassword.h"
#include "core/text/NumberText.h"
#include "core/util/SavePreferences.h"
#include "outside/DeviceInfo.h"
#include "outside/RemoteConfigClient.h"

CONTENT(GlobalABTestFallbackRemoteConfigSettings, GroupedFallbackData)

// How long startup waits for new values before it uses the cached ones, in seconds.
static constexpr double patience = 5;

static constexpr std::string_view splitTestMarker = "SplitTestName_";

static bool hasMarker(const std::string& key, std::string_view marker) { return key.find(marker) != key.npos; }

const GroupedFallbackRemoteData* GlobalABTestFallbackRemoteConfigSettings::TryGetGroupData(
    std::string_view variant) const {
    for (const GroupedFallbackRemoteData& group : GroupedFallbackData) {
        if (std::ranges::count(group.LinkedFallBackData, variant, &FallbackRemoteData::VarientKey)) return &group;
    }
    return nullptr;
}

RemoteConfigService::RemoteConfigService()
    : _fallbackSettings(_configService->GetGlobalConfig<GlobalABTestFallbackRemoteConfigSettings>()) {}

Task<bool> RemoteConfigService::LoadRemoteConfigData(IPlayerDataService* playerDataService,
                                                     double currentForcedVersion) {
    const bool wasUpdated = _preferences->has(GameVersionWasUpdatedKey);
    if (wasUpdated) logInfo("Detected Player updated the game. Will force pull firebase changes.");
    co_await within(patience, FetchRemoteConfig(HasForceDebugUpdate() || wasUpdated));
    const auto& values = _client->AllValues();
    // Without a valid version, the values are missing or broken. Fetch them again, this time without a time limit.
    if (!ReadVersion()) co_await FetchRemoteConfig(true);
    if (!ReadVersion()) {
        logError("Failed to find remote config version {}", values.size());
        co_return false;
    }
    if (RemoteConfigVersion < currentForcedVersion) {
        co_await within(patience, FetchRemoteConfig(true));
        ReadVersion();
    }
    if (RemoteConfigVersion < currentForcedVersion)
        logError("RemoteConfigForceVersion demands {}, but the RemoteVersion served is {}", currentForcedVersion,
                 RemoteConfigVersion);
    if (const auto password = values.find(IRemoteConfigClient::PasswordKey); password != values.end())
        DebugPassword::Wanted = password->second;
    logInfo("Fetched Remote Config - Version: {}", RemoteConfigVersion);

    AccountData& account = *playerDataService->Section<AccountData>();
    AllSplitTestsActive->clear();
    ApplyPlainChanges(account.DebugPassword->DebugEnabled(true));
    CleanUpOldABTests(account);
    for (const auto& [key, variant] : values) {
        if (hasMarker(key, splitTestMarker) && !variant.empty() && !_preferences->has(BlockABTestsKey))
            ApplySplitTest(key, variant, account);
    }
    ApplyAnyLocalDebugChanges();
    CompleteChangedAssets();
    for (const std::string& test : *AllSplitTestsActive) logInfo("Firebase AB Test Active: {}", test);
    RemoteConfigInitalized = true;
    publish(RemoteConfigLoadedEvent{RemoteConfigVersion, currentForcedVersion});
    co_return true;
}

// Initialises the client. Returns false if that fails. The cached values are kept, because the next start may be
// offline too.
Task<bool> RemoteConfigService::InitialiseClient() {
    try {
        co_await _client->EnsureInitializedAsync();
        co_return true;
    } catch (const std::exception&) {
        co_return false;
    }
}

// Fetches new values if the cached ones are too old or could not be loaded, if `force` is set, or in development
// builds. If that fails, the cached values stay in use.
Task<> RemoteConfigService::FetchRemoteConfig(bool force) {
    constexpr uint64_t twelveHours = 43'200'000;
    if (!co_await InitialiseClient()) force = true;
    try {
        if (!co_await _client->FetchAndActivateAsync(force || _device->DevelopmentBuild ? 0 : twelveHours)) {
            const RemoteConfigFetchStatus status = co_await _client->EnsureInitializedAsync();
            if (status.LastFetchStatus != LastFetchStatuses::Success)
                co_return logError("Failed to fetch firebase remote config: {} - {}", enumName(status.LastFetchStatus),
                                   status.LastFetchFailureReason);
        }
        if (!force) co_return;
        _preferences->remove(GameVersionWasUpdatedKey);
        SavePreferences(*_preferences);
    } catch (const std::exception& error) {
        logError("Second Catch: {}", error.what());
    }
}

bool RemoteConfigService::HasForceDebugUpdate() {
    if (!_preferences->has(ForceUpdateKey)) return false;
    _preferences->remove(ForceUpdateKey);
    SavePreferences(*_preferences);
    return true;
}

bool RemoteConfigService::ReadVersion() {
    const auto found = _client->AllValues().find("RemoteVersion");
    return found != _client->AllValues().end() && ParseReal(found->second, RemoteConfigVersion);
}

void RemoteConfigService::ApplyPlainChanges(bool debugEnabled) {
    for (const auto& [key, document] : _client->AllValues()) {
        if (hasMarker(key, "ABTest_") || hasMarker(key, splitTestMarker)) continue;
        if (!hasMarker(key, "RemoteConfigData_") && !(debugEnabled && hasMarker(key, "RemoteConfigDebugData_")))
            continue;
        ApplyChangesFromJson(document);
        AllSplitTestsActive->push_back(key);
    }
}

// Removes the player's recorded variants of A/B tests that are no longer served or no longer in the settings.
void RemoteConfigService::CleanUpOldABTests(AccountData& account) const {
    std::erase_if(account.AllRecordedABTests, [&](const std::string& recorded) {
        const GroupedFallbackRemoteData* group = _fallbackSettings.TryGetGroupData(recorded);
        return !group || std::ranges::none_of(_client->AllValues(), [&](const auto& value) {
            return hasMarker(value.first, splitTestMarker) &&
                   std::ranges::count(group->LinkedFallBackData, value.second, &FallbackRemoteData::VarientKey);
        });
    });
}

void RemoteConfigService::ApplySplitTest(const std::string& key, const std::string& variant, AccountData& account) {
    const std::string documentKey =
        std::string(key).replace(key.find(splitTestMarker), splitTestMarker.size(), "RemoteConfigData_ABTest_");
    const auto document = _client->AllValues().find(documentKey);
    if (document == _client->AllValues().end()) return logWarning("No AB test key found for split test {}", variant);

    if (const GroupedFallbackRemoteData* group = _fallbackSettings.TryGetGroupData(variant)) {
        for (const auto& [name, changes] : group->LinkedFallBackData) {
            if (!std::ranges::count(account.AllRecordedABTests, name)) continue;
            AllSplitTestsActive->push_back(name);
            return ApplyChangesFromJson(changes.isObject() ? changes.write() : changes.asText());
        }
        account.AllRecordedABTests.push_back(variant);
    }
    AllSplitTestsActive->push_back(variant);
    ApplyChangesFromJson(document->second);
}

void RemoteConfigService::ApplyAnyLocalDebugChanges() {
    constexpr const char* key = LocalRemoteConfigData::LocalRemoteConfigKey;
    if (!_preferences->has(key)) return;
    std::vector<LocalRemoteConfigData> overrides;
    if (!fromJson(overrides, _preferences->getText(key), {key, false}))
        return logError("LocalRemoteConfig Errors Thrown {} cannot be read", key);
    for (const LocalRemoteConfigData& each : overrides) {
        if (each.Active) ApplyChangesFromJson(each.Value);
    }
}
