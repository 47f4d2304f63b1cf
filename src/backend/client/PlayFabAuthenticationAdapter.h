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

// AccountAlreadyHasLink: the player has another account of this kind. LinkedAccountAlreadyClaimed: another player has
// this account.
ENUM(AccountLinkResult, Failed, AccountAlreadyHasLink, LinkedAccountAlreadyClaimed, Successful)
ENUM(AccountUnlinkResult, Failed, Successful)

// Tells who the player is, as the backend said at a login.
struct PlayFabUser {
    std::string UserMasterId, UserTitleId, DisplayName;
    bool NewUser = false;
    LoginKinds LoginKind = LoginKinds::CustomID;
};

// Logs the player in, and again when the login has run out; links and unlinks the accounts by which they can log in.
class PlayFabAuthenticationAdapter : public Living {
public:
    PlayFabAuthenticationAdapter(ServerService& serverService, PlayFabServerAdapter& server);
    ~PlayFabAuthenticationAdapter() override { end(); }

    PlayerInfoRequest ExtraRequestData;  // the data that every login asks for

    // These log the player in, and return nothing when the backend refuses. LoginAnonymous uses this device's id, or on
    // a desktop `userId` if `useCustomId` is set, and makes an account the first time. When the connection breaks,
    // LoginAnonymous returns nothing, while LoginSocial throws.
    Task<std::optional<PlayFabUser>> LoginAnonymous(std::string userId = "", bool useCustomId = false);
    Task<std::optional<PlayFabUser>> LoginSocial(LoginKinds provider, std::string token);
    void ForgetLogin();
    // Logs in again when the login has run out by the server's time. Call this before anything that needs a login.
    Task<> VerifyLoggedIn();

    // Links or unlinks an account; both throw when the connection breaks. `forceLink` takes the account away from
    // another player.
    Task<AccountLinkResult> Link(LoginKinds kind, std::string token, bool forceLink = false);
    Task<AccountUnlinkResult> Unlink(LoginKinds kind);
    Task<> RemoveLogins();  // unlinks the account in use and this device, and ignores failures

    bool IsLoggedIn() const { return _currentUser.has_value(); }  // false while the login is renewed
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
