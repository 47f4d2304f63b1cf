#pragma once
#include "engine/base/scope.h"
#include "outside/SocialSignIn.h"

class CredentialStore;
class Preferences;
struct DeviceInfo;

// Keeps the last sign-in with Apple for later runs: the token among the credentials, the rest in the preferences.
class AppleLoginCacher {
public:
    static constexpr const char* IdentityTokenKey = "_appleIdentityToken";
    static constexpr const char *UserIdKey = "_appleUserId", *UserEmailKey = "_appleUserEmail";
    AppleLoginCacher();

    std::string IdentityToken() const;
    std::string UserId() const;
    std::string UserEmail() const;
    void Store(const SocialAccount& account, const std::string& identityToken);

private:
    Inject<CredentialStore> _credentials;
    Inject<Preferences> _preferences;
};

// The player's Apple account. What goes wrong with it is logged.
class AppleAuthService : public Living {
public:
    static constexpr const char* LogPackage = "AuthenticationServices";
    ~AppleAuthService() override { end(); }

    void Initialize(std::optional<bool> customPlatformSupported = {});  // not where the platform has no such sign-in
    bool Initialized() const { return _initialized; }
    bool IsPlatformSupported() const;

    Task<bool> LoginWithAppleId(bool useCacheIfPresent);
    bool LoggedIn() const { return !IdentityToken().empty(); }
    std::string IdentityToken() const { return _loginCacher.IdentityToken(); }
    std::string UserId() const { return _loginCacher.UserId(); }
    std::string UserEmail() const { return _loginCacher.UserEmail(); }

private:
    Inject<DeviceInfo> _device;
    Inject<ISocialSignIn> _platform;
    AppleLoginCacher _loginCacher;
    std::optional<bool> _customPlatformSupported;
    bool _initialized = false;
};
