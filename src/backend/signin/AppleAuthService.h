#pragma once
#include "backend/signin/SocialAccountService.h"

class CredentialStore;
class Preferences;
struct DeviceInfo;

// Caches the last Apple sign-in for later runs: the token in the credential store, the rest in the preferences.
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

// The player's Apple account. A silent sign-in reuses the cached token.
class AppleAuthService : public SocialAccountService {
public:
    AppleAuthService() : SocialAccountService(LoginKinds::Apple) {}
    ~AppleAuthService() override { end(); }

    Task<> Initialize() override;  // on platforms other than iPhone, only logs a warning
    Task<std::string> SignIn(LoginFlags loginFlags, bool forceRefreshToken = false) override;
    std::string UserId() const override { return _loginCacher.UserId(); }
    std::string UserEmail() const override { return _loginCacher.UserEmail(); }

private:
    Task<std::string> LoginWithAppleId();  // throws if the sign-in fails

    Inject<DeviceInfo> _device;
    AppleLoginCacher _loginCacher;
};
