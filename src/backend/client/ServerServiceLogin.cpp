#include "backend/client/BackendEvents.h"
#include "backend/client/PackageLog.h"
#include "backend/client/ServerService.h"
#include "core/util/SavePreferences.h"
#include "engine/base/error.h"
#include "engine/platform/events.h"
#include "outside/DeviceInfo.h"

// How the player is logged in without being asked, and what is loaded then.

static constexpr const char* AutoLoginPlatformKey = "_loginPlatform";

std::string ServerService::LoginPlatform() const { return _preferences->getText(AutoLoginPlatformKey); }

void ServerService::SetLoginPlatform(const char* platform) {
    _preferences->setText(AutoLoginPlatformKey, platform);
    SavePreferences(*_preferences);
    Log(*this, "AUTO_LOGIN_PLATFORM_KEY set to {}.", platform);
}

Task<> ServerService::PerformAutomaticLogin() {
    Log(*this, "Performing automatic login.");
    PlayFabAuthenticationAdapter& authentication = _server.Authentication;
    if (authentication.IsLoggedIn()) co_return Log(*this, "User is already logged-in.");

    co_await AttemptSocialLogin();
    if (!authentication.IsLoggedIn()) {
        // No warning: so it goes at every start of a player who has linked no account.
        Log(*this, "Automatic social login was not successful; logging in using anonymous account.");
        const std::optional<PlayFabUser> identity = co_await authentication.LoginAnonymous();
        if (!identity) co_return LogError(*this, "Failed to automatically login to anonymous account.");
    }
    SetUser(authentication.ActiveUser());
    Log(*this, "User automatically logged-in. User Title ID: {}, User Master ID: {}", _user->UserData.UserTitleId,
        _user->UserData.UserMasterId);
    co_await LoadLoginResultData();
}

// With the games account where the game has one, else with the account that was used last.
Task<> ServerService::AttemptSocialLogin() {
    if (_authServices.GooglePlayAuthService) {
        Log(*this, "Attempting to automatically log in with Google Play.");
        try {
            const bool loggedIn = co_await LogInPlayFabWithGooglePlayAccount();
            Log(*this, "Log in to PlayFab with Google Play state is {}.", loggedIn ? "True" : "False");
        } catch (const std::exception& error) {
            logError("Error thrown during Playfab + Google Login flow: {}", error.what());
        }
        co_return;
    }
    const bool facebook = AutoLoginToFacebook();
    if (!facebook && !AutoLoginToApple()) co_return;
    if (facebook && !CanUseFacebook("attempt to auto-login into Facebook")) co_return;
    if (!facebook && !_authServices.AppleAuthService)
        co_return LogWarning(*this, "Cannot attempt to auto-login into Apple when _appleAuthService is null.");

    const char* provider = facebook ? "Facebook" : "Apple";
    Log(*this, "Attempting to automatically log in with {}.", provider);
    Task<bool> login = facebook ? LogInWithFacebookAccount(false) : LogInWithAppleAccount(true, false);
    if (co_await login) co_return Log(*this, "Automatic log in with {} successful.", provider);
    LogWarning(*this, "Failed to automatically log in with {}.", provider);
    (facebook ? FacebookLinkedAccountLoggedIn : AppleLinkedAccountLoggedIn) = false;
    SetLoginPlatform("");
}

// The same player stays the same object, so that what waits for a renewed login on their behalf goes on.
void ServerService::SetUser(const PlayFabUser& identity) {
    if (_user && _user->UserData.UserMasterId == identity.UserMasterId)
        _user->UserData = identity;
    else
        _user = std::make_unique<::User>(identity, _server, _catalog);
    if (_device->DevelopmentBuild) _user->SetDeveloperUser();
    _server.UserData.ClearDataCache();
}

Task<> ServerService::ReloginUser() {
    _user.reset();
    _server.Authentication.ForgetLogin();
    return PerformAutomaticLogin();
}

Task<> ServerService::ReloginUserAfterTokenExpiry() {
    Log(*this, "Re-logging in user after token expiry.");
    const std::string player = _user ? _user->UserData.UserMasterId : "";
    try {
        co_await PerformAutomaticLogin();
    } catch (const std::exception& error) {  // perhaps after the login, so who it is must still be asked
        LogError(*this, "{}", error.what());
    }
    PlayFabAuthenticationAdapter& authentication = _server.Authentication;
    // The games account may lead to somebody else by now, whose save the running game would overwrite.
    if (authentication.IsLoggedIn() && authentication.ActiveUser().UserMasterId != player) authentication.ForgetLogin();
    if (authentication.IsLoggedIn()) co_return Log(*this, "Relogin succeeded.");
    LogError(*this, "Relogin failed. Quitting app, so that the player can restart the app to resolve the login issue.");
    publish(QuitProgram());
}

Task<> ServerService::LoadUserData(::LoginDataFetchSettings wanted, bool freshInventory) {
    Log(*this, "Fetching all user data.");
    if (!_user) throw Error("[ServerService] Failed to FetchAllUserData as a user is not logged in.");
    std::vector<Task<>> fetches;
    if (wanted.Inventory) fetches.push_back(_user->FetchInventory(freshInventory));
    if (wanted.FastUserData) fetches.push_back(_user->FetchFastUserDataAsync());
    if (wanted.PlayerTitleData) _user->FetchPlayerTitleData();
    if (wanted.Statistics) _user->FetchStatistics();
    for (Task<>& fetch : fetches) co_await fetch;

    if (_serverDataLoaded) FilterCatalog();
    std::vector<Task<>> listeners;
    (*OnUserDataReFetch)(listeners);
    for (Task<>& listener : listeners) co_await listener;
    Telemetry.ForgetSentErrors();
    Log(*this, "Finished fetching all user data; Firing UserDataUpdatedEvent event.");
    publish(UserDataUpdatedEvent());
}
