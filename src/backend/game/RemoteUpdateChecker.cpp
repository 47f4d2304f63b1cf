#include "backend/game/RemoteUpdateChecker.h"

#include <algorithm>
#include <utility>

#include "app/api/GameModeMessages.h"
#include "backend/client/ServerService.h"
#include "backend/client/util/StringExtensions.h"
#include "backend/game/DottedVersion.h"
#include "core/GameVersion.h"
#include "core/text/NumberText.h"
#include "core/util/SavePreferences.h"
#include "engine/base/error.h"
#include "outside/RemoteConfigClient.h"
#include "ui/api/SystemPopupMessages.h"

// Preference that stores the most recently required version of the remote config. Used at startup until the backend
// responds.
static constexpr const char* DemandedConfigKey = "RemoteConfigForceVersion";

static constexpr double ConfigSeconds = 10;  // how long a refresh waits for the remote config

RemoteUpdateChecker::RemoteUpdateChecker(RemoteUpdateSettings& settings, IRemoteFeatureLocks& locks)
    : _settings(settings), _locks(locks) {
    ParseReal(_preferences->getText(DemandedConfigKey), _settings.RemoteConfigForceVersion);
    on([this](const RemoteConfigLoadedEvent& loaded) { _loadedConfig = loaded; });
    on([this](const LoadMiningGameEvent&) { _reloadLevelWhenSafe = false; });
}

// Loads the settings from the title data. Keeps the previous ones if the download fails or the new ones are not a JSON
// object.
Task<> RemoteUpdateChecker::FetchRemoteUpdateSettings(bool forceRemoteCheck) {
    try {
        if (forceRemoteCheck) co_await ServerService::Server().TitleData.LoadAllAsync();
    } catch (const Error&) {
        co_return;
    }
    RemoteUpdateSettings settings;
    if (const Json* served = ServerService::Server().TitleData.Data().find("RemoteUpdateSettings")) {
        if (!served->isObject()) co_return;
        FieldReader reader("RemoteUpdateSettings", false);
        settings.Read(*served, reader);
    }
    _settings = std::move(settings);
    const std::string demanded = format("{}", _settings.RemoteConfigForceVersion);
    if (_preferences->getText(DemandedConfigKey, "0") == demanded) co_return;
    _preferences->setText(DemandedConfigKey, demanded);
    SavePreferences(*_preferences);
}

Task<bool> RemoteUpdateChecker::CheckIfClientIsUpToDate(bool showPopupIfNotUpToDate, bool forceRemoteCheck) {
    try {
        co_await FetchRemoteUpdateSettings(forceRemoteCheck);
        if (IsClientUpToDate()) co_return true;
    } catch (const Error& error) {
        logError(
            "Remote Update Settings - Something went wrong when trying to read the min client version from PlayFab: {}",
            error.what());
        co_return true;
    }
    if (showPopupIfNotUpToDate) {
        logInfo("Remote Update Settings - App is not up to date. Opening Force Update Popup (on device only).");
        publish(UIShowForceUpdatePopupEvent());
    }
    co_return false;
}

bool RemoteUpdateChecker::IsClientUpToDate() {
    const DottedVersion current(GameVersion::Number()), given(_settings.MinClientVersion);
    logInfo("Remote Update Settings - Current Version: {} - Given Version: {}", current.ToString(), given.ToString());
    if (current < given) return false;

    const TextMap& data = ServerService::User().DownloadedUserData;
    const auto found = data.find(LocalDeviceDataKey);
    if (found == data.end()) return true;
    Json device;
    std::string problem;
    if (!Json::parse(found->second, device, problem)) throw Error(problem);
    const DottedVersion lastUsed =
        device["VersionUsed"].isNull() ? given : DottedVersion(device["VersionUsed"].asText());
    // The login data stays the same until the next login, so record the change of build only once. Save it immediately,
    // because the next login no longer reports the old build.
    if (current != lastUsed && !std::exchange(_hasNotedUpdate, true)) {
        _preferences->setInt(GameVersionWasUpdatedKey, 0);
        SavePreferences(*_preferences);
    }
    return current >= lastUsed;
}

void RemoteUpdateChecker::UpdateRemoteLockedFeatures() {
    std::map<std::string, bool> served;
    const Json& json = ServerService::Server().TitleData.Data()["FeatureLocks"];
    if (!json.isNull() && !fromJson(served, json, {"FeatureLocks"})) return;
    std::vector<SystemUnlockingTypes> locked;
    for (const auto& [name, isLocked] : served) {
        SystemUnlockingTypes feature;
        if (!isLocked || !enumFrom(name, feature)) continue;
        locked.push_back(feature);
        logInfo("Remote Update Settings - Locking feature: {}", name);
    }
    std::ranges::sort(locked);
    const bool areNews = std::exchange(_locks.RemoteLockedFeatures, locked) != locked;
    if (areNews && _loadedConfig) _reloadLevelWhenSafe = true;  // until the config is loaded, no level is running
}

Task<> RemoteUpdateChecker::RunRemoteUpdateSettingsTimer() {
    constexpr int withoutAPeriod = 100;
    while (true) {
        const int period = std::max(ParseWholeNumber(_settings.RUSRefreshSeconds).value_or(0), 0);
        logInfo("Remote Update Settings Timer - Refreshing every {} seconds.", period);
        co_await seconds(period == 0 ? withoutAPeriod : period);
        if (!ServerService::HasUser()) co_return;
        try {
            co_await Refresh();
        } catch (const std::exception& error) {
            logError("{}", error.what());
        }
    }
}

Task<> RemoteUpdateChecker::Refresh() {
    co_await ServerService::Server().TitleData.LoadAllAsync();
    UpdateRemoteLockedFeatures();
    _showForceUpdatePopupWhenSafe = !co_await CheckIfClientIsUpToDate(false, false);
    if (!_showForceUpdatePopupWhenSafe)
        _showForceReopenPopupWhenSafe = co_await within(ConfigSeconds, UpdateRemoteConfigUpdate());
    if (HasNews()) OnNews();
}

Task<bool> RemoteUpdateChecker::UpdateRemoteConfigUpdate() {
    if (!_loadedConfig) co_await until([this] { return _loadedConfig.has_value(); });
    logInfo("Remote Update Settings - Current RemoteConfigVersion: {} - Given Version: {}", _loadedConfig->Version,
            _settings.RemoteConfigForceVersion);
    const double demanded = _settings.RemoteConfigForceVersion;
    if (_loadedConfig->Version >= demanded) co_return false;
    if (_loadedConfig->Demanded < demanded) co_return true;
    // The game already required this version at startup, but did not get it. Restarting only helps if the backend
    // serves it now.
    co_await _remoteConfig->FetchAndActivateAsync(0);
    const auto served = _remoteConfig->AllValues().find("RemoteVersion");
    double version = 0;
    co_return served != _remoteConfig->AllValues().end() && ParseReal(served->second, version) && version >= demanded;
}

void RemoteUpdateChecker::ActOnNews() {
    if (_reloadLevelWhenSafe) return publish(LoadMiningGameEvent());  // popups are shown after the reload
    if (std::exchange(_showForceUpdatePopupWhenSafe, false)) run(CheckIfClientIsUpToDate(true, false));
    if (std::exchange(_showForceReopenPopupWhenSafe, false)) publish(UIShowForceReopenAppPopupEvent());
}
