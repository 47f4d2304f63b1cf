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

// Logs the player in, and renews the login when it has run out. Also links and unlinks the player's accounts.
class PlayFabAuthenticationAdapter : public LivingObject {
public:
    PlayFabAuthenticationAdapter(ServerService& serverService, PlayFabServerAdapter& server);
    ~PlayFabAuthenticationAdapter() override { end(); }

    PlayerInfoOptions ExtraRequestData;  // the data that every login asks for

    // Logs the player in by this device's id, and makes an account the first time. On a desktop, `userId` takes the
    // place of that id if `useCustomId` is set. Returns nothing if the login fails.
    Task<std::optional<PlayFabUser>> LoginAnonymous(std::string userId = "", bool useCustomId = false);
    // Logs the player in by an account. Returns nothing if the backend refuses, and throws if the connection breaks.
    Task<std::optional<PlayFabUser>> LoginSocial(LoginKinds provider, std::string token);
    void ForgetLogin();
    // Logs in again when the login has run out by the server's time. Call this before anything that needs a login.
    Task<> VerifyLoggedIn();

    // These functions link and unlink accounts. They throw if the connection breaks. `forceLink` takes the account away
    // from another player.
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
