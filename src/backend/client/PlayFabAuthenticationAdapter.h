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

// AccountAlreadyHasLink: the player is already linked to another account of this provider. LinkedAccountAlreadyClaimed:
// the account is already linked to another player.
ENUM(AccountLinkResult, Failed, AccountAlreadyHasLink, LinkedAccountAlreadyClaimed, Successful)
ENUM(AccountUnlinkResult, Failed, Successful)

// The player's identity, as returned by the login.
struct PlayFabUser {
    std::string UserMasterId, UserTitleId, DisplayName;
    bool NewUser = false;
    LoginKinds LoginKind = LoginKinds::CustomID;
};

// Logs the player in, and renews the login when it expires. Also links and unlinks the player's accounts.
class PlayFabAuthenticationAdapter : public LivingObject {
public:
    PlayFabAuthenticationAdapter(ServerService& serverService, PlayFabServerAdapter& server);
    ~PlayFabAuthenticationAdapter() override { end(); }

    PlayerInfoOptions ExtraRequestData;  // the data to request with every login

    // Logs in with this device's id, and creates an account the first time. On desktops, `useCustomId` makes the login
    // use `userId` instead. Returns nullopt if the login fails.
    Task<std::optional<PlayFabUser>> LoginAnonymous(std::string userId = "", bool useCustomId = false);
    // Logs in with a third-party account. Returns nullopt if the backend rejects the login, and throws if the
    // connection breaks.
    Task<std::optional<PlayFabUser>> LoginSocial(LoginKinds provider, std::string token);
    void ForgetLogin();
    // Renews the login if it has expired according to the server time. Call this before any request that needs a login.
    Task<> VerifyLoggedIn();

    // Link and Unlink throw if the connection breaks. `forceLink` also links an account that belongs to another player,
    // and takes it away from them.
    Task<AccountLinkResult> Link(LoginKinds kind, std::string token, bool forceLink = false);
    Task<AccountUnlinkResult> Unlink(LoginKinds kind);
    Task<> RemoveLogins();  // unlinks this device and the account in use; ignores failures

    bool IsLoggedIn() const { return _currentUser.has_value(); }  // false while the login is being renewed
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
