#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "outside/BackendRecords.h"

class DeviceClock;
class DeviceId;
class IBackendClient;
class NetworkCheck;
class PlayFabServerAdapter;
class Preferences;
class ServerService;

ENUM(LoginTypes, Anonymous, GooglePlay = 4)

// Who the player is, as the backend said at a login.
struct PlayFabUser {
    std::string UserMasterId, UserTitleId, DisplayName;
    bool NewUser = false;
    LoginTypes LoginType = LoginTypes::Anonymous;
};

// Logs the player in, and again before the login runs out.
class PlayFabAuthenticationAdapter : public Living {
public:
    PlayFabAuthenticationAdapter(ServerService& serverService, PlayFabServerAdapter& server);
    ~PlayFabAuthenticationAdapter() override { end(); }

    PlayerInfoRequest ExtraRequestData;  // what every login asks for

    // Each gives the player, or none when the backend said no or did not answer; the log says why.
    Task<std::optional<PlayFabUser>> LoginAnonymous();  // by this device; the first time makes a new account
    Task<std::optional<PlayFabUser>> LoginGooglePlay(std::string identityToken);  // only an account that exists
    void ForgetLogin();
    // Logs in again when the login has run out by the server's time. Called before whatever needs one, but not by what
    // a login itself does.
    Task<> VerifyLoggedIn();

    bool IsLoggedIn() const { return _currentUser.has_value(); }
    const PlayFabUser& ActiveUser() const;
    const PlayerInfo* LoginResultInfo() const { return _loginResult ? &_loginResult->InfoResultPayload : nullptr; }

private:
    Task<std::optional<PlayFabUser>> Login(LoginRequest request, LoginTypes type);
    Task<> StoreLoginResult(LoginResult result);
    Task<> FetchPlayerProfile();
    Task<> AutoRelogin();
    Task<> Relogin();
    void ProcessLoginError(const BackendError& error, LoginTypes type);
    void RecordConnectionIssue();
    void ReportConnectionIssue();
    void SavePreferences();
    int64_t UnixSeconds() const;

    ServerService& _serverService;
    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
    Inject<DeviceClock> _clock;
    Inject<DeviceId> _deviceId;
    Inject<NetworkCheck> _networkCheck;
    Inject<Preferences> _preferences;
    std::optional<PlayFabUser> _currentUser;
    std::optional<LoginResult> _loginResult;
    std::optional<int64_t> _loginTokenExpiry;
    Task<> _autoRelogin;
    bool _relogging = false;
};
