#pragma once
#include "backend/signin/Keychain.h"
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
struct DeviceInfo;

// The second: the player has another account of this kind. The third: another player has this one.
ENUM(AccountLinkResult, Failed, AccountAlreadyHasLink, LinkedAccountAlreadyClaimed, Successful)
ENUM(AccountUnlinkResult, Failed, Successful)

// Who the player is, as the backend said at a login.
struct PlayFabUser {
    std::string UserMasterId, UserTitleId, DisplayName;
    bool NewUser = false;
    LoginKinds LoginKind = LoginKinds::CustomID;
};

// Logs the player in, and again before the login runs out; adds and removes the ways in which they can.
class PlayFabAuthenticationAdapter : public Living {
public:
    PlayFabAuthenticationAdapter(ServerService& serverService, PlayFabServerAdapter& server);
    ~PlayFabAuthenticationAdapter() override { end(); }

    PlayerInfoRequest ExtraRequestData;  // what every login asks for

    // Each gives the player, or none when the backend said no or did not answer; the log says why.
    // The first is by this device, or on a desktop by an id of the caller's; the first time makes a new account.
    Task<std::optional<PlayFabUser>> LoginAnonymous(std::string userId = "", bool useCustomId = false);
    Task<std::optional<PlayFabUser>> LoginSocial(LoginKinds provider, std::string token);
    void ForgetLogin();
    // Logs in again when the login has run out by the server's time. Called before whatever needs one.
    Task<> VerifyLoggedIn();

    // Both throw when the connection breaks. Forcing takes the account away from another player.
    Task<AccountLinkResult> Link(LoginKinds kind, std::string token, bool forceLink = false);
    Task<AccountUnlinkResult> Unlink(LoginKinds kind);
    Task<> RemoveLogins();  // the one in use and this device's, as far as that succeeds

    bool IsLoggedIn() const { return _currentUser.has_value(); }  // not while the login is renewed
    const PlayFabUser& ActiveUser() const;
    const PlayerInfo* LoginResultInfo() const { return _loginResult ? &_loginResult->InfoResultPayload : nullptr; }
    std::string PlayerEntity() const { return _loginResult ? _loginResult->EntityId : ""; }
    std::string PlayerMasterID() const { return _loginResult ? _loginResult->PlayFabId : ""; }

private:
    Task<std::optional<PlayFabUser>> Login(LoginRequest request);
    LoginRequest DeviceLogin() const;
    Task<> ReLinkDeviceAccount();
    Task<> StoreLoginResult(LoginResult result);
    Task<> FetchPlayerProfile();
    Task<> AutoRelogin();
    Task<> Relogin();
    void RecordConnectionIssue();
    void ReportConnectionIssue();
    int64_t UnixSeconds() const;

    ServerService& _serverService;
    PlayFabServerAdapter& _server;
    Inject<IBackendClient> _client;
    Inject<DeviceClock> _clock;
    Inject<DeviceId> _deviceId;
    Inject<DeviceInfo> _device;
    Keychain _keychain;
    Inject<NetworkCheck> _networkCheck;
    Inject<Preferences> _preferences;
    std::optional<PlayFabUser> _currentUser;
    std::optional<LoginResult> _loginResult;
    std::optional<int64_t> _loginTokenExpiry;
    Task<> _autoRelogin;
    bool _relogging = false;
};
