#pragma once
#include <memory>

#include "backend/client/BackendTelemetry.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "backend/client/User.h"
#include "backend/inventory/CatalogFilterService.h"
#include "backend/signin/SocialAccountService.h"

// Connects the game with its backend. Starting the service logs the player in and loads what the game needs from there.
// When that fails, the owner makes a new service and tries again.
class ServerService : public LivingObject {
public:
    ServerService();
    ~ServerService() override { end(); }

    // These functions give access to the service that was started last. They throw if what they return is not there
    // yet.
    static ServerService& ServerInterpreter();
    static PlayFabServerAdapter& Server() { return ServerInterpreter()._server; }
    static bool HasUser();  // stays true while an expired login is renewed
    static ::User& User();  // keep no reference across a wait: another login may replace the user
    // Returns the title data of the data cache; Server() has the backend's title data.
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

    // Starts the service, or throws the reason why it cannot. The server's time may arrive a little later. `accounts`
    // are the sign-ins that the game offers; they must outlive the service.
    Task<> Initialise(BackendApiSettings apiSettings, std::string projectNamespace, PlayerInfoOptions playerInfo,
                      std::vector<SocialAccountService*> accounts = {});
    bool Initialised() const { return _initialised; }
    bool AllowsDebugTools() const;

    BackendTelemetry Telemetry{ClientSettings.LoggingSettings};
    Task<> WriteTelemetryEvent(Json eventData, std::string eventName, std::string customNamespace = "");

    // These functions deal with logins; see ServerServiceLogin.cpp.
    Task<> ReloginUser();
    Task<> ReloginUserAfterTokenExpiry();
    Event<> OnLoginLost;  // raised if the login cannot be renewed; the listener must not end this service at once
    Task<> FetchAllUserData() { return LoadUserData({.Inventory = true}, true); }
    // Raised after each load of the user's data; the load waits for the tasks that listeners add.
    static inline PerGame<Event<std::vector<Task<>>&>> OnUserDataReFetch;

    // These functions deal with the player's accounts; see ServerServiceAccounts.cpp. They throw if the connection
    // breaks.

    // Returns the sign-in to a provider. Throws if the game does not use this provider.
    SocialAccountService& Account(LoginKinds provider) const;
    Task<bool> IsLinked(LoginKinds provider);        // whether the player is linked to the account signed in here
    Task<bool> HasForeignLink(LoginKinds provider);  // whether the player is linked to another account
    Task<bool> IsSourcePhoneLinked();
    Task<AccountLinkResult> LinkAccount(LoginKinds provider, std::string identityToken, bool forceLink = false);
    Task<AccountUnlinkResult> UnlinkAccount(LoginKinds kind);
    // Makes later starts log in with the account that is signed in here. LinkAccount does this by itself. Call it when
    // the account has other progress, and the player has chosen to go on with that progress.
    void RememberAccount(LoginKinds provider);

    // These functions delete the player's data on the backend, and throw if that fails. The save on this device stays.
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
