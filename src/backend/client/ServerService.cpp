#include "backend/client/ServerService.h"

#include "backend/client/BackendEvents.h"
#include "backend/client/PackageLog.h"
#include "core/GameVersion.h"
#include "engine/storage/preferences.h"
#include "outside/BackendClient.h"
#include "outside/DeviceClock.h"
#include "outside/DeviceInfo.h"

ServerService::ServerService() : _server(*this) {}

ServerService& ServerService::ServerInterpreter() {
    const Ref<ServerService>& instance = *_instance;
    if (instance && instance->_initialised) return *instance;
    throw Error("[ServerService] ServerInterpreter cannot be called before initialisation has been performed.");
}

ServerService& ServerService::Started() {
    if (!*_instance) throw Error("[ServerService] No server has been made yet");
    return **_instance;
}

ServerService& ServerService::Loaded() {
    const Ref<ServerService>& instance = *_instance;
    if (instance && instance->_serverDataLoaded) return *instance;
    throw Error("[ServerService] Server manager instance has not been initialised");
}

bool ServerService::HasUser() {
    const Ref<ServerService>& instance = *_instance;
    return instance && instance->_user;
}

User& ServerService::User() {
    if (!HasUser()) throw Error("[ServerService] No user is currently logged in");
    return *(*_instance)->_user;
}

bool ServerService::AllowsDebugTools() const {
    return ClientSettings.DebugToolsEnabled || _device->DevelopmentBuild || (_user && _user->IsDevUser());
}

const PlayFabCatalogItem* ServerService::GetCatalogItem(std::string_view itemId, CatalogLookupOptions options) {
    return Started().Catalog().GetCatalogItem(itemId, options);
}

const PlayFabCatalogItem& ServerService::GetCatalogItemForce(std::string_view itemId, CatalogLookupOptions options) {
    if (itemId.empty()) throw Error("[ServerService] itemId is empty");
    if (const PlayFabCatalogItem* item = GetCatalogItem(itemId, options)) return *item;
    throw Error("[ServerService] Cannot find item ID {}", itemId);
}

Task<> ServerService::Initialise(BackendApiSettings apiSettings, std::string projectNamespace,
                                 PlayerInfoOptions playerInfo, std::vector<SocialAccountService*> accounts) {
    if (*_instance && (*_instance)->_initialised)
        co_return LogWarning(*this, "Initialisation has already been performed.");
    Log(*this, "Initialising.");
    *_instance = this;
    Telemetry.ProjectNamespace = std::move(projectNamespace);
    _accounts = std::move(accounts);
    for (SocialAccountService* account : _accounts) {
        if (!account->Initialized()) co_await account->Initialize();
    }
    const double start = _clock->Seconds();
    publish(ServerInitStartEvent());

    if (apiSettings.TitleId.empty()) throw Error("[PlayFabServerAdapter] TitleId cannot be empty.");
    _client->Configure(apiSettings);
    _server.Authentication.ExtraRequestData = std::move(playerInfo);
    co_await PerformAutomaticLogin();
    if (!_user) throw Error("[ServerService] No user logged in");
    co_await LoadServerData();
    run(_server.UpdateServerUTCTime());
    FilterCatalog();
    (*User::CustomUpdaterCallbacks)["BundleViewTimesUserData"] = callback([this](const Json& times) {
        _catalog.ImportBundleViewTimes(times);
        OverrideCatalog();
    });

    Telemetry.StartErrorReports();
    if (!apiSettings.DisableDeviceInfo) run(SendDeviceInfo());
    _initialised = true;
    Log(*this, "Initialisation complete.");
    publish(ServerInitCompleteEvent{_clock->Seconds() - start});
}

Task<> ServerService::LoadServerData() {
    Log(*this, "Loading server data.");
    if (LoginDataFetchSettings.TitleData) _server.TitleData.LoadAllFromLoginResult();
    const auto& options = _server.TitleData.LoadOptions;
    co_await _server.DataCache.LoadCachedData(PlayFabVersion.CatalogVersion, options.CatalogHash, options.LoadKeys);
    TakeCachedTitleData();
    std::vector<CatalogItem> items;
    if (!fromJson(items, _server.DataCache.CatalogCache.Data, {"the catalog", false}))
        throw Error("[ServerService] Failed to load item catalog");
    _catalog.SetOriginalCatalog(items);
    _serverDataLoaded = true;
    Log(*this, "Finished loading server data.");
}

// Copies the title data from the data cache. Shortens versioned keys: "<version>_Name_…" becomes "Name".
void ServerService::TakeCachedTitleData() {
    const std::string& version = PlayFabVersion.TitleDataVersion;
    for (const auto& [key, cached] : _server.DataCache.TitleDataCache) {
        if (cached.Data.isNull()) continue;
        std::string name = key;
        if (!version.empty() && key.starts_with(version)) {
            const size_t start = key.find('_') + 1;
            if (start == 0) throw Error("[ServerService] Cached title data '{}' has no name", key);
            name = key.substr(start, key.find('_', start) - start);
        }
        if (_titleData.find(name)) throw Error("[ServerService] Cached title data '{}' is there twice", name);
        _titleData.set(name, cached.Data);
    }
}

void ServerService::FilterCatalog() {
    _catalog.ForgetItemTimes();
    if (const auto text = _user->DownloadedUserData.find("BundleViewTimes"); text != _user->DownloadedUserData.end()) {
        Json times;
        fromJson(times, text->second, {text->first});
        _catalog.ImportBundleViewTimes(times);
    }
    OverrideCatalog();
}

void ServerService::OverrideCatalog() {
    const ::User& user = User();
    _catalog.OverrideCatalog({.Inventory = user.Inventory ? &*user.Inventory : nullptr,
                              .IsDeveloper = user.IsDevUser() || _device->DevelopmentBuild,
                              .Now = _server.ServerTimeUTCNow()});
}

Task<> ServerService::SendDeviceInfo() {
    Json info = Json::object();
    info.set("Platform", enumName(_device->Platform));
    info.set("DeviceModel", _device->Model);
    info.set("OperatingSystem", _device->OperatingSystem);
    info.set("Version", GameVersion::Number());
    const Answer<> answer = co_await _client->ReportDeviceInfo(std::move(info));
    if (answer.Error) LogWarning(*this, "{}", answer.Error->Report());
}

Task<> ServerService::WriteTelemetryEvent(Json eventData, std::string eventName, std::string customNamespace) {
    co_await _server.Authentication.VerifyLoggedIn();
    co_await Telemetry.WriteTelemetryEvent(std::move(eventData), std::move(eventName), std::move(customNamespace));
}

Task<> ServerService::ClearSaveDataOnBackend() {
    Log(*this, "Clearing save data.");
    co_await Server().ServerScript.ExecuteFunctionAsync("ClearSaveData");
    co_await FetchAllUserData();
}

Task<> ServerService::DeletePlayerAccount() {
    Log(*this, "Deleting player account.");
    co_await Server().Authentication.RemoveLogins();
    for (SocialAccountService* account : _accounts) account->RememberSignIn(false);
    co_await _server.ServerScript.ExecuteFunctionAsync("DeleteAccount", toJson(_server.ServerScript.NewRequest()));
    if (const Result<> removed = _preferences->removeAllForGood(); !removed) LogError(*this, "{}", removed.error);
    Log(*this, "Finished deleting player account.");
}
