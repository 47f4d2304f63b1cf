#pragma once
#include <memory>

#include "backend/client/BackendTelemetry.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "backend/client/User.h"
#include "backend/inventory/CatalogFilterService.h"
#include "backend/signin/SocialAccountService.h"

// The game's connection to its backend. Initialise logs the player in and loads the data that the game needs. If it
// fails, the owner creates a new service and tries again.
class ServerService : public LivingObject {
public:
    ServerService();
    ~ServerService() override { end(); }

    // These functions access the most recently started service. Except for HasUser, they throw if the requested part is
    // not available yet.

    static ServerService& ServerInterpreter();
    static PlayFabServerAdapter& Server() { return ServerInterpreter()._server; }
    static bool HasUser();  // stays true while an expired login is being renewed
    static ::User& User();  // do not keep the reference across a co_await: a new login may replace the user
    // Returns the title data from the local cache. For the data from the backend, use Server().TitleData.
    static const Json& TitleData() { return Loaded()._titleData; }
    static CatalogFilterService& Catalog() { return Loaded()._catalog; }
    static const std::vector<const PlayFabCatalogItem*>& CatalogItems() { return Catalog().Items(); }
    // Returns null for an unknown item.
    static const PlayFabCatalogItem* GetCatalogItem(std::string_view itemId, CatalogLookupOptions options = {});
    static const PlayFabCatalogItem& GetCatalogItemForce(std::string_view itemId, CatalogLookupOptions options = {});

    // These members must be set before Initialise.
    ::ClientSettings ClientSettings;
    ::LoginDataFetchSettings LoginDataFetchSettings;
    PlayFabVersionLookup PlayFabVersion;
    ::TitleDataLoadOptions& TitleDataLoadOptions() { return _server.TitleData.LoadOptions; }

    // Starts the service. Throws if that fails. The server time may arrive a little later. `accounts` are the sign-in
    // providers that the game offers; they must outlive the service.
    Task<> Initialise(BackendApiSettings apiSettings, std::string projectNamespace, PlayerInfoOptions playerInfo,
                      std::vector<SocialAccountService*> accounts = {});
    bool Initialised() const { return _initialised; }
    bool AllowsDebugTools() const;

    BackendTelemetry Telemetry{ClientSettings.LoggingSettings};
    Task<> WriteTelemetryEvent(Json eventData, std::string eventName, std::string customNamespace = "");

    // Login functions; see ServerServiceLogin.cpp.

    Task<> ReloginUser();
    Task<> ReloginUserAfterTokenExpiry();
    // Raised if the login cannot be renewed. Listeners must not destroy this service immediately.
    Event<> OnLoginLost;
    Task<> FetchAllUserData() { return LoadUserData({.Inventory = true}, true); }
    // Raised after each load of the user's data. Listeners can add tasks, and the load waits for them.
    static inline PerGame<Event<std::vector<Task<>>&>> OnUserDataReFetch;

    // Functions for linked accounts; see ServerServiceAccounts.cpp. They throw if the connection breaks.

    // Returns the sign-in service of a provider. Throws if the game does not offer this provider.
    SocialAccountService& Account(LoginKinds provider) const;
    Task<bool> IsLinked(LoginKinds provider);        // whether the player is linked to the account on this device
    Task<bool> HasForeignLink(LoginKinds provider);  // whether the player is linked to another account
    Task<bool> IsSourcePhoneLinked();
    Task<AccountLinkResult> LinkAccount(LoginKinds provider, std::string identityToken, bool forceLink = false);
    Task<AccountUnlinkResult> UnlinkAccount(LoginKinds kind);
    // Makes later starts log in with the account that is signed in on this device. LinkAccount calls this
    // automatically. Call it directly to switch to the saved game of an account that is linked to another player.
    void RememberAccount(LoginKinds provider);

    // These functions delete the player's data on the backend, and throw if that fails. They do not touch the local
    // save.
    static Task<> ClearSaveData() { return Started().ClearSaveDataOnBackend(); }
    Task<> DeletePlayerAccount();  // also erases the preferences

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
