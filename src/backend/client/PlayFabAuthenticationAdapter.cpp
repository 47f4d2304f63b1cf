#include "backend/client/PlayFabAuthenticationAdapter.h"

#include <cstdlib>

#include "backend/client/BackendEvents.h"
#include "backend/client/PackageLog.h"
#include "backend/client/ServerService.h"
#include "core/util/NetworkCheck.h"
#include "core/util/SavePreferences.h"
#include "engine/base/marking.h"
#include "outside/BackendClient.h"
#include "outside/DeviceClock.h"
#include "outside/DeviceId.h"
#include "outside/DeviceInfo.h"

// Preferences: how often logins have failed since the last good one, and when and on which network that began.
static constexpr const char* failedCount = "ConnectionFailedPrefCounter";
static constexpr const char* failedSince = "ConnectionFailedInitialTimestamp";
static constexpr const char* failedNetwork = "ConnectionFailedInitialConnection";

static std::string describe(const BackendError& error) {
    return format("{}\nHttp Code: {}\nHttp Status: {}\nError Message: {}\nError Report: {}", enumName(error.Code),
                  error.HttpCode(), error.HttpStatus(), error.Message, error.Report());
}

static LoginKinds kindOf(LinkTypes type) {
    using enum LoginKinds;
    constexpr LoginKinds kinds[] = {Apple, Facebook, GooglePlayGames, AndroidDevice, CustomId};
    return kinds[int(type)];
}

PlayFabAuthenticationAdapter::PlayFabAuthenticationAdapter(ServerService& serverService, PlayFabServerAdapter& server)
    : _serverService(serverService), _server(server) {}

const PlayFabUser& PlayFabAuthenticationAdapter::ActiveUser() const {
    if (!_currentUser) throw Error("No user is currently logged in");
    return *_currentUser;
}

LoginRequest PlayFabAuthenticationAdapter::DeviceLogin() const {
    const std::string& id = _deviceId->Text();
    if (!_device->IsMobilePlatform()) return {.Identity = "Standalone-" + id, .CreateAccount = true};
    if (_device->Platform == Platforms::Android)
        return {LoginKinds::AndroidDevice, id, _device->Model, _device->OperatingSystem, true, {}};
    const Keychain::Device kept = _keychain.LinkedDevice();
    if (kept.ID.empty() || _device->DevelopmentBuild)
        return {LoginKinds::IOSDevice, id, _device->Model, _device->OperatingSystem, true, {}};
    return {LoginKinds::IOSDevice, kept.ID, kept.Model, kept.OS, true, {}};
}

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::LoginAnonymous(std::string userId, bool useCustomId) {
    Log(*this, "Logging in anonymously.");
    if (_currentUser) {
        Log(*this, "User is already logged in.");
        co_return _currentUser;
    }
    if (_device->Platform == Platforms::OtherMobile) {
        LogError(*this, "Unsupported mobile platform: {}", enumName(_device->Platform));
        co_return std::nullopt;
    }
    LoginRequest request = DeviceLogin();
    const bool isCustom = request.Kind == LoginKinds::CustomId, isIOS = request.Kind == LoginKinds::IOSDevice;
    if (isCustom && useCustomId) request.Identity = userId;
    if (isIOS) _keychain.SetLinkedDevice({request.Identity, request.DeviceModel, request.OS});
    if (!isCustom) Log(*this, "Logging in with {} device model: {}", isIOS ? "IOS" : "Android", request.DeviceModel);
    try {
        co_await Login(std::move(request), isIOS ? LoginTypes::AnonymousKeychain : LoginTypes::Anonymous);
        Log(*this, "Anonymous login complete.");
    } catch (const ConnectionError& error) {
        LogError(*this, "Failed to log in with {} ID: {}",
                 isCustom ? "custom"
                 : isIOS  ? "iOS device"
                          : "Android device",
                 error.what());
    }
    co_return _currentUser;
}

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::LoginGooglePlay(std::string identityToken,
                                                                               bool createAccount) {
    const std::optional<PlayFabUser> user = co_await LoginSocial(
        {.Kind = LoginKinds::GooglePlayGames, .Identity = identityToken, .CreateAccount = createAccount},
        LoginTypes::GooglePlay, "Google Play");
    if (user && _device->Platform != Platforms::IPhonePlayer && _device->Platform != Platforms::OtherMobile)
        run(ReLinkDeviceAccount());
    co_return user;
}

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::LoginApple(std::string identityToken,
                                                                          bool createNewAccount) {
    return LoginSocial({.Kind = LoginKinds::Apple, .Identity = identityToken, .CreateAccount = createNewAccount},
                       LoginTypes::Apple, "Apple");
}

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::LoginFacebook(std::string accessToken,
                                                                             bool createNewAccount) {
    return LoginSocial({.Kind = LoginKinds::Facebook, .Identity = accessToken, .CreateAccount = createNewAccount},
                       LoginTypes::Facebook, "Facebook");
}

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::LoginSocial(LoginRequest request, LoginTypes type,
                                                                           const char* provider) {
    Log(*this, "Logging in to {}.", provider);
    const std::optional<PlayFabUser> user = co_await Login(std::move(request), type);
    Log(*this, "Finished logging in to {}.", provider);
    co_return user;
}

// So that the device comes to the same player when the games account is not at hand.
Task<> PlayFabAuthenticationAdapter::ReLinkDeviceAccount() {
    const LoginRequest device = DeviceLogin();
    co_await _client->Link({device.Kind, device.Identity, true});
}

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::Login(LoginRequest request, LoginTypes type) {
    request.InfoRequestParameters = ExtraRequestData;
    Answer<LoginResult> answer = co_await _client->Login(std::move(request));
    if (answer.Error) {
        // Who has no account by this sign-in yet stays logged in as before.
        if (type == LoginTypes::GooglePlay && answer.Error->Code == BackendErrorCodes::AccountNotFound)
            co_return std::nullopt;
        ProcessLoginError(*answer.Error, type);
        _currentUser.reset();
        co_return std::nullopt;
    }
    Log(*this, "Processing {} login result.", enumName(type));
    ReportConnectionIssue();
    co_await StoreLoginResult(std::move(answer.Result));
    const LoginResult& result = *_loginResult;
    const std::optional<PlayerProfile>& profile = result.InfoResultPayload.Profile;
    _currentUser =
        PlayFabUser{result.PlayFabId, result.EntityId, profile ? profile->DisplayName : "", result.NewlyCreated, type};
    Log(*this, "Finished processing {} login result. PlayFabId: {}", enumName(type), result.PlayFabId);
    co_return _currentUser;
}

void PlayFabAuthenticationAdapter::ProcessLoginError(const BackendError& error, LoginTypes type) {
    if (error.Code == BackendErrorCodes::ServiceUnavailable) RecordConnectionIssue();
    LogError(*this, "{} login failed: {}", enumName(type), describe(error));
}

void PlayFabAuthenticationAdapter::RecordConnectionIssue() {
    const int count = _preferences->getInt(failedCount);
    if (count == 0) {
        _preferences->setInt(failedNetwork, _networkCheck->Reachable ? 2 : 0);  // 1 is a telephone's
        _preferences->setText(failedSince, std::to_string(UnixSeconds()));
    }
    _preferences->setInt(failedCount, count + 1);
    SavePreferences(*_preferences);
}

void PlayFabAuthenticationAdapter::ReportConnectionIssue() {
    const int count = _preferences->getInt(failedCount);
    if (count == 0) return;
    const int64_t since = std::strtoll(_preferences->getText(failedSince, "0").c_str(), nullptr, 10);
    _preferences->remove(failedCount);
    SavePreferences(*_preferences);
    publish(LoginFailedEvent{.SecondsSinceFirstAttempt = UnixSeconds() - since, .AttemptCount = count});
}

int64_t PlayFabAuthenticationAdapter::UnixSeconds() const {
    return DateTime(_clock->UtcTicks(), DateTimeKind::Utc).ToUnixSeconds();
}

Task<> PlayFabAuthenticationAdapter::StoreLoginResult(LoginResult result) {
    Log(*this, "Storing login result.");
    _loginTokenExpiry = result.TokenExpiration;
    _loginResult = std::move(result);
    if (!_loginResult->InfoResultPayload.Profile) co_await FetchPlayerProfile();
    _autoRelogin = AutoRelogin();
    Log(*this, "Finished storing login result.");
}

// The login is good without it.
Task<> PlayFabAuthenticationAdapter::FetchPlayerProfile() {
    for (int attemptsLeft = 4; attemptsLeft >= 0; --attemptsLeft) {
        try {
            const Answer<PlayerProfile> answer = co_await _client->GetPlayerProfile(_loginResult->PlayFabId);
            if (!answer.Error) {
                _loginResult->InfoResultPayload.Profile = answer.Result;
                Log(*this, "Player profile retrieved successfully in StoreLoginResult.");
                co_return;
            }
        } catch (const ConnectionError& error) {
            LogError(*this, "Error during GetPlayerProfileAsync in TryGetPlayerProfileAsync: {}", error.what());
        }
        Log(*this, "TryGetPlayerProfileAsync failed; delaying & retrying on attempt {}.", attemptsLeft);
        co_await seconds(0.2);
    }
    LogError(*this, "Error getting player profile in StoreLoginResult: getProfileResult.Result is null.");
}

void PlayFabAuthenticationAdapter::ForgetLogin() {
    Log(*this, "Forgetting login.");
    _currentUser.reset();
    _loginResult.reset();
    _loginTokenExpiry.reset();
    _client->ForgetAllCredentials();
}

Task<> PlayFabAuthenticationAdapter::AutoRelogin() {
    co_await until([this] { return !_loginTokenExpiry || _clock->UtcTicks() >= *_loginTokenExpiry; });
    if (_loginTokenExpiry) run(VerifyLoggedIn());
}

Task<> PlayFabAuthenticationAdapter::VerifyLoggedIn() {
    const bool timeIsKnown = _server.ServerTimeDownloaded() && _server.FakeTimeHours() == 0;
    if (_loginTokenExpiry && timeIsKnown && _server.ServerTimeUTCNow().Ticks() > *_loginTokenExpiry) run(Relogin());
    // The loading of the user's data is a part of the login, and comes here too.
    if (_relogging && !_currentUser) co_await until([this] { return !_relogging; });
}

// All who need the login wait for it, so it must not end with the one who began it.
Task<> PlayFabAuthenticationAdapter::Relogin() {
    Log(*this, "User login has expired, re-logging in.");
    const Marking relogging(_relogging);
    _loginTokenExpiry.reset();
    _currentUser.reset();
    try {
        co_await _serverService.ReloginUserAfterTokenExpiry();
    } catch (const std::exception& error) {
        LogError(*this, "{}", error.what());
    }
    Log(*this, "Finished re-logging in after user login has expired.");
}

Task<AccountLinkResult> PlayFabAuthenticationAdapter::Link(LinkTypes type, std::string token, bool forceLink) {
    const std::string name = enumName(type);
    Log(*this, "Linking {} account.", name);
    const Answer<> answer = co_await _client->Link({kindOf(type), std::move(token), forceLink});
    if (!answer.Error) {
        Log(*this, "Finished linking {} account.", name);
        co_return AccountLinkResult::Successful;
    }
    if (answer.Error->Code == BackendErrorCodes::AccountAlreadyLinked) {
        LogWarning(*this,
                   "Failed to link {0} account as the PlayFab account is already linked to a different {0} account.",
                   name);
        co_return AccountLinkResult::AccountAlreadyHasLink;
    }
    if (answer.Error->Code == BackendErrorCodes::LinkedAccountAlreadyClaimed) {
        LogWarning(*this,
                   "Failed to link {0} account as the {0} account is already linked to a different PlayFab account.",
                   name);
        co_return AccountLinkResult::LinkedAccountAlreadyClaimed;
    }
    LogError(*this, "{} link failed: {}", name, describe(*answer.Error));
    co_return AccountLinkResult::Failed;
}

Task<AccountUnlinkResult> PlayFabAuthenticationAdapter::Unlink(LinkTypes type) {
    Log(*this, "Unlinking {} account.", enumName(type));
    const Answer<> answer = co_await _client->Unlink(kindOf(type));
    if (answer.Error) {
        LogError(*this, "{} link failed: {}", enumName(type), describe(*answer.Error));
        co_return AccountUnlinkResult::Failed;
    }
    Log(*this, "Finished unlinking {} account.", enumName(type));
    co_return AccountUnlinkResult::Successful;
}

Task<> PlayFabAuthenticationAdapter::RemoveLogins() {
    const LoginTypes type = ActiveUser().LoginType;
    std::vector<LoginRequest> logins;
    if (type == LoginTypes::Facebook) logins.push_back({.Kind = LoginKinds::Facebook});
    if (type == LoginTypes::Apple) logins.push_back({.Kind = LoginKinds::Apple});
    if (type == LoginTypes::GooglePlay) logins.push_back({.Kind = LoginKinds::GooglePlayGames});
    logins.push_back(DeviceLogin());
    for (const LoginRequest& login : logins) {
        try {
            co_await _client->Unlink(login.Kind, login.Identity);
        } catch (const ConnectionError&) {  // as good as a refusal
        }
    }
    if (type == LoginTypes::AnonymousKeychain) _keychain.DeleteLinkedDevice();
}
