#include "backend/client/BackendEvents.h"
#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "backend/client/ServerService.h"
#include "backend/client/util/StringExtensions.h"
#include "core/util/SavePreferences.h"
#include "engine/base/error.h"
#include "outside/BackendClient.h"
#include "outside/DeviceInfo.h"

// Logs the player in without user interaction, and loads their data.

// Preference that stores which account provider the next start logs in with. An empty string means Google Play, which
// is therefore the default.
static constexpr const char* AutoLoginPlatformKey = "_loginPlatform";
static const char* platformName(LoginKinds provider) {
    if (provider == LoginKinds::Apple) return "apple";
    return provider == LoginKinds::Facebook ? "fb" : "";
}

void ServerService::SetLoginPlatform(const char* platform) {
    if (_preferences->getText(AutoLoginPlatformKey) == platform) return;
    _preferences->setText(AutoLoginPlatformKey, platform);
    SavePreferences(*_preferences);
    Log(*this, "AUTO_LOGIN_PLATFORM_KEY set to {}.", platform);
}

void ServerService::RememberAccount(LoginKinds provider) {
    Account(provider).RememberSignIn(true);
    SetLoginPlatform(platformName(provider));
}

SocialAccountService* ServerService::AccountToLogInWith() const {
    const std::string platform = _preferences->getText(AutoLoginPlatformKey);
    for (SocialAccountService* account : _accounts) {
        if (platform == platformName(account->Provider)) return account;
    }
    return nullptr;
}

Task<> ServerService::PerformAutomaticLogin() {
    Log(*this, "Performing automatic login.");
    PlayFabAuthenticationAdapter& authentication = _server.Authentication;
    if (authentication.IsLoggedIn()) co_return Log(*this, "User is already logged-in.");

    SocialAccountService* account = AccountToLogInWith();
    if (account && !co_await LogInWith(account)) account = nullptr;
    if (!account) {
        SetLoginPlatform("");
        // Not a warning, because this happens at every start if the player has not linked an account.
        Log(*this, "Automatic social login was not successful; logging in using anonymous account.");
        if (!co_await authentication.LoginAnonymous())
            co_return LogError(*this, "Failed to automatically login to anonymous account.");
    }
    SetUser(authentication.ActiveUser());
    Log(*this, "User automatically logged-in. User Title ID: {}, User Master ID: {}", _user->UserData.UserTitleId,
        _user->UserData.UserMasterId);
    co_await LoadLoginResultData();
    if (!account) co_return;
    co_await ShareProfile(account);
    publish(SocialUserLoggedInEvent{enumName(account->Provider), _user->UserData.NewUser});
}

Task<bool> ServerService::LogInWith(SocialAccountService* account) {
    const std::string provider = enumName(account->Provider);
    Log(*this, "Attempting to automatically log in with {}.", provider);
    const std::string token = co_await account->SignIn(LoginFlags::SilentLogin);
    if (token.empty()) {
        _client->ForgetAllCredentials();
        Log(*this, "Cannot log in with {} silently.", provider);
        co_return false;
    }
    try {
        if (co_await _server.Authentication.LoginSocial(account->Provider, token)) co_return true;
        LogWarning(*this, "{} login to PlayFab has failed. Logging in anonymously instead.", provider);
    } catch (const std::exception& error) {
        LogError(*this, "PlayFab login with {} failed: {}", provider, error.what());
    }
    co_return false;
}

Task<> ServerService::ShareProfile(const SocialAccountService* account) {
    const std::string name(Trimmed(account->UserName())), email(Trimmed(account->UserEmail()));
    if (!name.empty() && name != _user->UserData.DisplayName)
        co_await UpdateAccountValue(_client->UpdateUserTitleDisplayName(name), "display name");
    if (!email.empty()) co_await UpdateAccountValue(_client->AddOrUpdateContactEmail(email), "contact email");
}

// Waits for an update of the player's account on the backend. Failures are only logged, because the login is valid
// without the update.
Task<> ServerService::UpdateAccountValue(Task<Answer<>> update, const char* what) {
    try {
        VerifyPlayFabError((co_await update).Error);
    } catch (const std::exception& error) {
        LogError(*this, "Failed to set {}: {}", what, error.what());
    }
}

// Sets the logged-in user. If it is the same player as before, keeps the User object, so that tasks that are waiting
// for a renewed login can continue with it.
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
    } catch (const std::exception& error) {  // the login itself may have succeeded, so check the player below
        LogError(*this, "{}", error.what());
    }
    PlayFabAuthenticationAdapter& authentication = _server.Authentication;
    // The account may be linked to a different player by now. The running game would overwrite that player's save.
    if (authentication.IsLoggedIn() && authentication.ActiveUser().UserMasterId != player) authentication.ForgetLogin();
    if (authentication.IsLoggedIn()) co_return Log(*this, "Relogin succeeded.");
    LogError(*this, "Relogin failed.");
    OnLoginLost();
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
