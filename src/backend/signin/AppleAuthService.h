#pragma once
#include "backend/signin/SocialAccountService.h"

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

// The player's Apple account. A silent sign-in uses the token of the last sign-in again.
class AppleAuthService : public SocialAccountService {
public:
    AppleAuthService() : SocialAccountService(LoginKinds::Apple) {}
    ~AppleAuthService() override { end(); }

    Task<> Initialize() override;  // only logs a warning on devices other than an iPhone
    Task<std::string> SignIn(LoginFlags loginFlags, bool forceRefreshToken = false) override;
    std::string UserId() const override { return _loginCacher.UserId(); }
    std::string UserEmail() const override { return _loginCacher.UserEmail(); }

private:
    Task<std::string> LoginWithAppleId();  // throws when the sign-in fails

    Inject<DeviceInfo> _device;
    AppleLoginCacher _loginCacher;
};
