#include "backend/client/PlayFabAuthenticationAdapter.h"

#include <cstdlib>

#include "backend/client/BackendEvents.h"
#include "backend/client/PackageLog.h"
#include "backend/client/ServerService.h"
#include "core/util/NetworkCheck.h"
#include "core/util/SavePreferences.h"
#include "engine/base/scoped_flag.h"
#include "outside/BackendClient.h"
#include "outside/DeviceClock.h"
#include "outside/DeviceId.h"
#include "outside/DeviceInfo.h"

// Preferences that count the logins that have failed because the backend was unavailable, and store the time and
// network type of the first failure. The next successful login resets the count.
static constexpr const char* failedCount = "ConnectionFailedPrefCounter";
static constexpr const char* failedSince = "ConnectionFailedInitialTimestamp";
static constexpr const char* failedNetwork = "ConnectionFailedInitialConnection";

static std::string describe(const BackendError& error) {
    return format("{}\nHttp Code: {}\nHttp Status: {}\nError Message: {}\nError Report: {}", enumName(error.Code),
                  error.HttpCode(), error.HttpStatus(), error.Message, error.Report());
}

static std::string loginName(LoginKinds kind) { return IsSocial(kind) ? enumName(kind) : "Anonymous"; }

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
        return {LoginKinds::Android, id, _device->Model, _device->OperatingSystem, true, {}, {}};
    const Keychain::Device kept = _keychain.LinkedDevice();
    if (kept.ID.empty() || _device->DevelopmentBuild)
        return {LoginKinds::IOS, id, _device->Model, _device->OperatingSystem, true, {}, {}};
    return {LoginKinds::IOS, kept.ID, kept.Model, kept.OS, true, {}, {}};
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
    const bool isCustom = request.Kind == LoginKinds::CustomID, isIOS = request.Kind == LoginKinds::IOS;
    if (isCustom && useCustomId) request.Identity = userId;
    if (isIOS) _keychain.SetLinkedDevice({request.Identity, request.DeviceModel, request.OS});
    if (!isCustom) Log(*this, "Logging in with {} device model: {}", isIOS ? "IOS" : "Android", request.DeviceModel);
    try {
        co_await Login(std::move(request));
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

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::LoginSocial(LoginKinds provider, std::string token) {
    Log(*this, "Logging in to {}.", enumName(provider));
    const std::optional<PlayFabUser> user = co_await Login({.Kind = provider, .Identity = std::move(token)});
    Log(*this, "Finished logging in to {}.", enumName(provider));
    const bool keepsDeviceId = _device->Platform == Platforms::Android || !_device->IsMobilePlatform();
    if (user && provider == LoginKinds::GooglePlay && keepsDeviceId) run(ReLinkDeviceAccount());
    co_return user;
}

// Links this device to the player, so that a later login works even if the Google Play account is unavailable.
Task<> PlayFabAuthenticationAdapter::ReLinkDeviceAccount() {
    const LoginRequest device = DeviceLogin();
    co_await _client->Link({device.Kind, device.Identity, true});
}

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::Login(LoginRequest request) {
    const LoginKinds kind = request.Kind;
    request.InfoRequestParameters = ExtraRequestData;
    Answer<LoginResult> answer = co_await _client->Login(std::move(request));
    if (answer.Error) {
        // If no player is linked to this account, the current login stays valid.
        if (answer.Error->Code == BackendErrorCodes::AccountNotFound) co_return std::nullopt;
        if (answer.Error->Code == BackendErrorCodes::ServiceUnavailable) RecordConnectionIssue();
        LogError(*this, "{} login failed: {}", loginName(kind), describe(*answer.Error));
        _currentUser.reset();
        co_return std::nullopt;
    }
    Log(*this, "Processing {} login result.", loginName(kind));
    ReportConnectionIssue();
    co_await StoreLoginResult(std::move(answer.Result));
    const LoginResult& result = *_loginResult;
    const std::optional<PlayerProfile>& profile = result.InfoResultPayload.Profile;
    _currentUser =
        PlayFabUser{result.PlayFabId, result.EntityId, profile ? profile->DisplayName : "", result.NewlyCreated, kind};
    Log(*this, "Finished processing {} login result. PlayFabId: {}", loginName(kind), result.PlayFabId);
    co_return _currentUser;
}

void PlayFabAuthenticationAdapter::RecordConnectionIssue() {
    const int count = _preferences->getInt(failedCount);
    if (count == 0) {
        _preferences->setInt(failedNetwork, _networkCheck->Reachable ? 2 : 0);  // 1 would be a mobile network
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

// Loads the player's profile. Failures are only logged, because the login is valid without a profile.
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
    // If the login is being renewed, wait for it. The renewal itself also calls this function, to load the player's
    // data. By then _currentUser is set, so it does not wait for itself.
    if (_relogging && !_currentUser) co_await until([this] { return !_relogging; });
}

// Logs the player in again. Start this task with run(): several callers may be waiting for the login, and an awaited
// task would be cancelled together with the caller that awaits it.
Task<> PlayFabAuthenticationAdapter::Relogin() {
    Log(*this, "User login has expired, re-logging in.");
    const ScopedFlag relogging(_relogging);
    _loginTokenExpiry.reset();
    _currentUser.reset();
    try {
        co_await _serverService.ReloginUserAfterTokenExpiry();
    } catch (const std::exception& error) {
        LogError(*this, "{}", error.what());
    }
    Log(*this, "Finished re-logging in after user login has expired.");
}

Task<AccountLinkResult> PlayFabAuthenticationAdapter::Link(LoginKinds kind, std::string token, bool forceLink) {
    const std::string name = enumName(kind);
    Log(*this, "Linking {} account.", name);
    const Answer<> answer = co_await _client->Link({kind, std::move(token), forceLink});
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

Task<AccountUnlinkResult> PlayFabAuthenticationAdapter::Unlink(LoginKinds kind) {
    Log(*this, "Unlinking {} account.", enumName(kind));
    const Answer<> answer = co_await _client->Unlink(kind);
    if (answer.Error) {
        LogError(*this, "{} link failed: {}", enumName(kind), describe(*answer.Error));
        co_return AccountUnlinkResult::Failed;
    }
    Log(*this, "Finished unlinking {} account.", enumName(kind));
    co_return AccountUnlinkResult::Successful;
}

Task<> PlayFabAuthenticationAdapter::RemoveLogins() {
    const LoginKinds used = ActiveUser().LoginKind;
    std::vector<LoginRequest> logins;
    if (IsSocial(used)) logins.push_back({.Kind = used});
    logins.push_back(DeviceLogin());
    for (const LoginRequest& login : logins) {
        try {
            co_await _client->Unlink(login.Kind, login.Identity);
        } catch (const ConnectionError&) {  // connection errors are ignored, like rejected requests
        }
    }
    if (used == LoginKinds::IOS) _keychain.DeleteLinkedDevice();
}
