#pragma once
#include <memory>

#include "backend/client/BackendTelemetry.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "backend/client/User.h"
#include "backend/inventory/CatalogFilterService.h"
#include "backend/signin/SocialAccountService.h"

// The game's way to its backend. Starting it logs the player in and loads what the game needs from there; when that
// fails, its owner makes a new one and tries again.
class ServerService : public Living {
public:
    ServerService();
    ~ServerService() override { end(); }

    // The one that was started last. Whatever is asked for too early throws.
    static ServerService& ServerInterpreter();
    static PlayFabServerAdapter& Server() { return ServerInterpreter()._server; }
    static bool HasUser();  // stays true while their login is renewed
    static ::User& User();  // another player's login replaces it: keep no reference across a wait
    static const Json& TitleData() { return Loaded()._titleData; }  // the data cache's; Server() has the served one
    static CatalogFilterService& Catalog() { return Loaded()._catalog; }
    static const std::vector<const PlayFabCatalogItem*>& CatalogItems() { return Catalog().Items(); }
    static const PlayFabCatalogItem* GetCatalogItem(std::string_view itemId, CatalogSearch search = {});  // or null
    static const PlayFabCatalogItem& GetCatalogItemForce(std::string_view itemId, CatalogSearch search = {});

    // Set before the start.
    ::ClientSettings ClientSettings;
    ::LoginDataFetchSettings LoginDataFetchSettings;
    PlayFabVersionLookup PlayFabVersion;
    ::TitleDataAdapterExtension& TitleDataAdapterExtension() { return _server.TitleData.Extension; }

    // Throws what kept it from starting. The server's time may still be under way at the end. The accounts are those by
    // which the game lets its players be known; they outlive this.
    Task<> Initialise(BackendApiSettings apiSettings, std::string projectNamespace, PlayerInfoRequest playerInfo,
                      std::vector<SocialAccountService*> accounts = {});
    bool Initialised() const { return _initialised; }
    bool AllowsDebugTools() const;

    BackendTelemetry Telemetry{ClientSettings.LoggingSettings};
    Task<> WriteTelemetryEvent(Json eventData, std::string eventName, std::string customNamespace = "");

    // Logins; see ServerServiceLogin.cpp.
    Task<> ReloginUser();
    Task<> ReloginUserAfterTokenExpiry();
    Event<> OnLoginLost;  // it has run out and could not be renewed; the listener must not end this at once
    Task<> FetchAllUserData() { return LoadUserData({.Inventory = true}, true); }
    // After each load of the user's data; the load waits for the tasks that listeners add.
    static inline PerGame<Event<std::vector<Task<>>&>> OnUserDataReFetch;

    // Accounts; see ServerServiceAccounts.cpp. A connection that breaks while something is asked, linked or unlinked
    // throws, as does a provider that the game does not use.
    SocialAccountService& Account(LoginKinds provider) const;
    Task<bool> IsLinked(LoginKinds provider);        // the account that is signed in here
    Task<bool> HasForeignLink(LoginKinds provider);  // another one
    Task<bool> IsSourcePhoneLinked();
    Task<AccountLinkResult> LinkAccount(LoginKinds provider, std::string identityToken, bool forceLink = false);
    Task<AccountUnlinkResult> UnlinkAccount(LoginKinds kind);
    // Later starts log in to whoever has the signed-in account. A link does this by itself; call it when the player has
    // chosen that other player's progress.
    void RememberAccount(LoginKinds provider);

    // Both throw when the backend's function fails. The save on this device stays.
    static Task<> ClearSaveData() { return Started().ClearSaveDataOnBackend(); }
    Task<> DeletePlayerAccount();  // and the preferences

private:
    static ServerService& Started();
    static ServerService& Loaded();
    Task<> LoadServerData();
    void TakeCachedTitleData();
    void FilterCatalog();
    void OverrideCatalog();
    Task<> SendDeviceInfo();
    Task<> ClearSaveDataOnBackend();

    Task<> PerformAutomaticLogin();
    SocialAccountService* AccountToLogInWith() const;
    Task<bool> LogInWith(SocialAccountService* account);
    Task<> ShareProfile(const SocialAccountService* account);
    Task<> UpdateAccountValue(Task<Answer<>> update, const char* what);
    void SetUser(const PlayFabUser& identity);
    Task<> LoadLoginResultData() { return LoadUserData(LoginDataFetchSettings, false); }
    Task<> LoadUserData(::LoginDataFetchSettings wanted, bool freshInventory);
    void SetLoginPlatform(const char* platform);

    static inline PerGame<Ref<ServerService>> _instance;
    Inject<IBackendClient> _client;
    Inject<DeviceClock> _clock;
    Inject<DeviceId> _deviceId;
    Inject<DeviceInfo> _device;
    Inject<Preferences> _preferences;
    std::vector<SocialAccountService*> _accounts;
    PlayFabServerAdapter _server;
    CatalogFilterService _catalog;
    std::unique_ptr<::User> _user;
    Json _titleData = Json::object();
    bool _serverDataLoaded = false, _initialised = false;
};
