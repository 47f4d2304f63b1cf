#pragma once
#include <memory>

#include "backend/client/BackendTelemetry.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "backend/client/User.h"
#include "backend/inventory/CatalogFilterService.h"
#include "backend/signin/GooglePlayAuthService.h"

class AppleAuthService;
class FacebookService;

// The accounts by which a game lets its players be known; null for the others. They outlive the ServerService.
struct AuthServicesContainer {
    class FacebookService* FacebookService = nullptr;
    class AppleAuthService* AppleAuthService = nullptr;
    class GooglePlayAuthService* GooglePlayAuthService = nullptr;
};

// The game's way to its backend. Starting it logs the player in and loads what the game needs from there; when that
// fails, its owner makes a new one and tries again.
class ServerService : public Living {
public:
    ServerService();
    ~ServerService() override { end(); }

    // The one that was started last. Whatever is asked for too early throws.
    static ServerService& ServerInterpreter();
    static PlayFabServerAdapter& Server() { return ServerInterpreter()._server; }
    static bool UserLoggedIn();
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

    // Throws what kept it from starting. The server's time may still be under way at the end.
    Task<> Initialise(BackendApiSettings apiSettings, std::string projectNamespace, PlayerInfoRequest playerInfo,
                      AuthServicesContainer authServices = {});
    bool Initialised() const { return _initialised; }
    bool AllowsDebugTools() const;

    BackendTelemetry Telemetry{ClientSettings.LoggingSettings};
    Task<> WriteTelemetryEvent(Json eventData, std::string eventName, std::string customNamespace = "") {
        return Telemetry.WriteTelemetryEvent(std::move(eventData), std::move(eventName), std::move(customNamespace));
    }

    // Logins; see ServerServiceLogin.cpp.
    Task<> ReloginUser();
    Task<> ReloginUserAfterTokenExpiry();
    Task<> FetchAllUserData() { return LoadUserData({.Inventory = true}, true); }
    // After each load of the user's data; the load waits for the tasks that listeners add.
    static inline PerGame<Event<std::vector<Task<>>&>> OnUserDataReFetch;
    bool AutoLoginToFacebook() const { return LoginPlatform() == "fb"; }
    bool AutoLoginToApple() const { return LoginPlatform() == "apple"; }
    bool AppleLinkedAccountLoggedIn = false, FacebookLinkedAccountLoggedIn = false;
    bool SocialAccountLoggedIn() const { return AppleLinkedAccountLoggedIn || FacebookLinkedAccountLoggedIn; }

    // Accounts; see ServerServiceAccounts.cpp. What is missing or refused is logged and gives false, Failed or an empty
    // text. A connection that breaks while something is asked, linked or unlinked throws.
    std::string GetGooglePlayGamesPlayerID() const;  // empty while nobody is signed in there
    Task<bool> IsPlayfabAccountLinkedToGooglePlayAccount();
    Task<std::string> LoginToGooglePlayServices(LoginFlags loginFlags, bool forceRefreshToken);  // gives a token
    bool GooglePlaySignInWasCancelled() const;
    Task<bool> LogInPlayFabWithGooglePlayAccount();  // false also where the device's login has taken its place
    Task<AccountLinkResult> LinkGooglePlayAccount(std::string identityToken, bool forceLink);
    Task<AccountUnlinkResult> UnlinkGooglePlayAccount();
    // Later starts log in to whoever has the signed-in account. A link does this by itself; call it when the player has
    // chosen that other player's progress.
    void RememberGooglePlaySignIn();

    Task<bool> IsSourcePhoneLinked();
    Task<AccountUnlinkResult> UnlinkAndroid() { return _server.Authentication.Unlink(LinkTypes::Android); }
    Task<AccountUnlinkResult> UnlinkCustomId() { return _server.Authentication.Unlink(LinkTypes::CustomID); }

    Task<bool> HasForeignLinkedAppleAccount();  // another one than is signed in here
    Task<AccountLinkResult> LinkAppleAccount();
    Task<bool> LogInWithAppleAccount(bool useCacheIfPresent, bool createAccountIfNotLinked);
    Task<bool> HasForeignLinkedFacebookAccount();
    Task<AccountLinkResult> LinkFacebookAccount();
    Task<bool> LogInWithFacebookAccount(bool createAccountIfNotLinked);

    // Both throw when the backend's function fails. The save on this device stays.
    static Task<> ClearSaveData() { return Started().ClearSaveDataOnBackend(); }
    Task<> DeletePlayerAccount();  // and the preferences

private:
    static ServerService& Started();
    static ServerService& Loaded();
    void InitialisationGuard(const char* caller) const;
    Task<> InitialiseAuthServices();
    Task<> LoadServerData();
    void TakeCachedTitleData();
    void FilterCatalog();
    void OverrideCatalog();
    Task<> SendDeviceInfo();
    Task<> ClearSaveDataOnBackend();

    Task<> PerformAutomaticLogin();
    Task<> AttemptSocialLogin();
    void SetUser(const PlayFabUser& identity);
    Task<> LoadLoginResultData() { return LoadUserData(LoginDataFetchSettings, false); }
    Task<> LoadUserData(::LoginDataFetchSettings wanted, bool freshInventory);
    std::string LoginPlatform() const;
    void SetLoginPlatform(const char* platform);

    bool CanUseFacebook(const char* what) const;
    Task<bool> SignInToFacebook();
    Task<bool> SignInToApple(bool useCacheIfPresent);
    Task<bool> HasForeignLink(LoginKinds kind, std::string ownId);
    Task<> UpdateAccountValue(Task<Answer<>> update, const char* what);

    static inline PerGame<Ref<ServerService>> _instance;
    Inject<IBackendClient> _client;
    Inject<DeviceClock> _clock;
    Inject<DeviceId> _deviceId;
    Inject<DeviceInfo> _device;
    Inject<Preferences> _preferences;
    AuthServicesContainer _authServices;
    PlayFabServerAdapter _server;
    CatalogFilterService _catalog;
    std::unique_ptr<::User> _user;
    Json _titleData = Json::object();
    bool _serverDataLoaded = false, _initialised = false;
};
