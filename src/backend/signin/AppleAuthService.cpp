#include "backend/signin/AppleAuthService.h"

#include "backend/client/PackageLog.h"
#include "core/util/SavePreferences.h"
#include "engine/base/error.h"
#include "outside/DeviceInfo.h"
#include "outside/signin/CredentialStore.h"

// Earlier versions left the token in the preferences, where others can read it.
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

bool AppleAuthService::IsPlatformSupported() const {
    return _customPlatformSupported.value_or(_device->Platform == Platforms::IPhonePlayer);
}

void AppleAuthService::Initialize(std::optional<bool> customPlatformSupported) {
    if (_initialized) return Log(*this, "Initialization has already been performed.");
    _customPlatformSupported = customPlatformSupported;
    if (!IsPlatformSupported()) return LogWarning(*this, "The current platform is not supported.");
    Log(*this, "Initialized.");
    _initialized = true;
}

Task<bool> AppleAuthService::LoginWithAppleId(bool useCacheIfPresent) {
    if (!IsPlatformSupported()) {
        LogWarning(*this, "The current platform is not supported.");
        co_return false;
    }
    if (!_initialized) {
        LogError(*this, "LoginWithAppleId cannot be called before AppleAuthService has been initialized.");
        co_return false;
    }
    if (useCacheIfPresent && LoggedIn()) {
        Log(*this, "User is already logged in.");
        co_return true;
    }
    Log(*this, "Logging in with Apple ID.");
    constexpr auto apple = SignInProviders::Apple;
    try {
        const SignInStatus status = co_await _platform->Authenticate(apple, false);
        if (status != SignInStatus::Success) throw Error(enumName(status));
        const SocialAccount account = *_platform->Account(apple);
        const std::string token = co_await _platform->RequestToken(apple, false);
        if (token.empty()) {
            LogError(*this, "Login with Apple failed, credentials was unexpected type: NULL");
            co_return false;
        }
        _loginCacher.Store(account, token);
        Log(*this, "Received email with apple login: {}", account.Email.empty() ? "False" : "True");
        Log(*this, "Login with Apple successfull");
        co_return true;
    } catch (const std::exception& error) {
        LogError(*this, "Login with Apple failed: {}", error.what());
    }
    co_return false;
}
