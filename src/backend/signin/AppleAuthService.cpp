#include "backend/signin/AppleAuthService.h"

#include "backend/client/PackageLog.h"
#include "core/util/SavePreferences.h"
#include "engine/base/error.h"
#include "outside/DeviceInfo.h"
#include "outside/signin/CredentialStore.h"

// Moves the token to the credential store if an earlier version of the game left it in the preferences, which are less
// secure.
AppleLoginCacher::AppleLoginCacher() {
    if (!_preferences->has(IdentityTokenKey)) return;
    if (IdentityToken().empty()) _credentials->SetString(IdentityTokenKey, _preferences->getText(IdentityTokenKey));
    _preferences->remove(IdentityTokenKey);
    SavePreferences(*_preferences);
}

std::string AppleLoginCacher::IdentityToken() const { return _credentials->GetString(IdentityTokenKey); }
std::string AppleLoginCacher::UserId() const { return _preferences->getText(UserIdKey); }
std::string AppleLoginCacher::UserEmail() const { return _preferences->getText(UserEmailKey); }

void AppleLoginCacher::Store(const SocialAccount& account, const std::string& identityToken) {
    _preferences->setText(UserIdKey, account.Id);
    _preferences->setText(UserEmailKey, account.Email);
    SavePreferences(*_preferences);
    _credentials->SetString(IdentityTokenKey, identityToken);
}

Task<> AppleAuthService::Initialize() {
    if (_initialized) co_return Log(*this, "Initialization has already been performed.");
    if (_device->Platform != Platforms::IPhonePlayer)
        co_return LogWarning(*this, "The current platform is not supported.");
    Log(*this, "Initialized.");
    _initialized = true;
}

Task<std::string> AppleAuthService::SignIn(LoginFlags loginFlags, bool) {
    if (!_initialized) {
        LogError(*this, "SignIn cannot be called before AppleAuthService has been initialized.");
        co_return "";
    }
    const std::string cached = _loginCacher.IdentityToken();
    if (!cached.empty() && Allows(loginFlags, LoginFlags::SilentLogin)) co_return cached;
    if (!Allows(loginFlags, LoginFlags::ManualLogin)) co_return "";
    try {
        co_return co_await LoginWithAppleId();
    } catch (const std::exception& error) {
        LogError(*this, "Login with Apple failed: {}", error.what());
    }
    co_return "";
}

Task<std::string> AppleAuthService::LoginWithAppleId() {
    Log(*this, "Logging in with Apple ID.");
    const SignInStatus status = co_await _platform->Authenticate(Provider, false);
    _signInWasCancelled = status == SignInStatus::Canceled;
    if (status != SignInStatus::Success) throw Error(enumName(status));
    const SocialAccount account = *_platform->Account(Provider);
    std::string token = co_await _platform->RequestToken(Provider, false);
    if (token.empty()) throw Error("there were no credentials");
    _loginCacher.Store(account, token);
    Log(*this, "Received email with apple login: {}", account.Email.empty() ? "False" : "True");
    Log(*this, "Login with Apple successfull");
    co_return token;
}
