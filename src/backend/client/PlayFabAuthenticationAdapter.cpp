#include "backend/client/PlayFabAuthenticationAdapter.h"

#include <cstdlib>

#include "backend/client/BackendEvents.h"
#include "backend/client/PackageLog.h"
#include "backend/client/ServerService.h"
#include "core/util/NetworkCheck.h"
#include "engine/storage/preferences.h"
#include "outside/BackendClient.h"
#include "outside/DeviceClock.h"
#include "outside/DeviceId.h"

// Preferences: how often logins have failed since the last good one, and when and on which network that began.
static constexpr const char* failedCount = "ConnectionFailedPrefCounter";
static constexpr const char* failedSince = "ConnectionFailedInitialTimestamp";
static constexpr const char* failedNetwork = "ConnectionFailedInitialConnection";

PlayFabAuthenticationAdapter::PlayFabAuthenticationAdapter(ServerService& serverService, PlayFabServerAdapter& server)
    : _serverService(serverService), _server(server) {}

const PlayFabUser& PlayFabAuthenticationAdapter::ActiveUser() const {
    if (!_currentUser) throw Error("No user is currently logged in");
    return *_currentUser;
}

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::LoginAnonymous() {
    Log(*this, "Logging in anonymously.");
    if (_currentUser) {
        Log(*this, "User is already logged in.");
        co_return _currentUser;
    }
    try {
        co_await Login({.Identity = "Standalone-" + _deviceId->Text(), .CreateAccount = true}, LoginTypes::Anonymous);
        Log(*this, "Anonymous login complete.");
    } catch (const ConnectionError& error) {
        LogError(*this, "Failed to log in with custom ID: {}", error.what());
    }
    co_return _currentUser;
}

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::LoginGooglePlay(std::string identityToken) {
    Log(*this, "Logging in to Google Play.");
    co_return co_await Login({.Kind = LoginKinds::GooglePlayGames, .Identity = std::move(identityToken)},
                             LoginTypes::GooglePlay);
}

Task<std::optional<PlayFabUser>> PlayFabAuthenticationAdapter::Login(LoginRequest request, LoginTypes type) {
    request.InfoRequestParameters = ExtraRequestData;
    Answer<LoginResult> answer = co_await _client->Login(std::move(request));
    if (answer.Error) {
        // Who has no account by this sign-in yet stays logged in as before.
        if (type != LoginTypes::Anonymous && answer.Error->Code == BackendErrorCodes::AccountNotFound)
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
    LogError(*this, "{} login failed: {}\nHttp Code: {}\nHttp Status: {}\nError Message: {}\nError Report: {}",
             enumName(type), enumName(error.Code), error.HttpCode(), error.HttpStatus(), error.Message, error.Report());
}

void PlayFabAuthenticationAdapter::RecordConnectionIssue() {
    const int count = _preferences->getInt(failedCount);
    if (count == 0) {
        _preferences->setInt(failedNetwork, _networkCheck->Reachable ? 2 : 0);  // 1 is a telephone's
        _preferences->setText(failedSince, std::to_string(UnixSeconds()));
    }
    _preferences->setInt(failedCount, count + 1);
    SavePreferences();
}

void PlayFabAuthenticationAdapter::ReportConnectionIssue() {
    const int count = _preferences->getInt(failedCount);
    if (count == 0) return;
    const int64_t since = std::strtoll(_preferences->getText(failedSince, "0").c_str(), nullptr, 10);
    _preferences->remove(failedCount);
    SavePreferences();
    publish(LoginFailedEvent{.SecondsSinceFirstAttempt = UnixSeconds() - since, .AttemptCount = count});
}

int64_t PlayFabAuthenticationAdapter::UnixSeconds() const {
    return DateTime(_clock->UtcTicks(), DateTimeKind::Utc).ToUnixSeconds();
}

void PlayFabAuthenticationAdapter::SavePreferences() {
    if (const Result<> saved = _preferences->save(); !saved) LogError(*this, "{}", saved.error);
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
    if (_relogging) co_await until([this] { return !_relogging; });
}

// A new login ends the old user and what runs on its behalf, so nobody awaits this one directly.
Task<> PlayFabAuthenticationAdapter::Relogin() {
    Log(*this, "User login has expired, re-logging in.");
    _relogging = true;
    _loginTokenExpiry.reset();
    _currentUser.reset();
    try {
        co_await _serverService.ReloginUserAfterTokenExpiry();
    } catch (const std::exception& error) {
        LogError(*this, "{}", error.what());
    }
    _relogging = false;
    Log(*this, "Finished re-logging in after user login has expired.");
}
