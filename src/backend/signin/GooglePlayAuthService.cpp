#include "backend/signin/GooglePlayAuthService.h"

#include "backend/client/PackageLog.h"

Task<> GooglePlayAuthService::Initialize() {
    if (_initialized) co_return Log(*this, "Initialization has already been performed.");
    Log(*this, "Initialized Google Play Authentication Services.");
    _initialized = true;
}

Task<std::string> GooglePlayAuthService::SignIn(LoginFlags loginFlags, bool forceRefreshToken) {
    Log(*this, "SignIn login flags: {}", loginFlags);
    if (!_initialized) {
        LogError(*this, "SignIn cannot be called before GooglePlayAuthService has been initialized.");
        co_return "";
    }
    _signInWasCancelled = false;
    bool signedIn = false;
    if (Allows(loginFlags, LoginFlags::SilentLogin)) signedIn = co_await Authenticate(true);
    if (!signedIn && Allows(loginFlags, LoginFlags::ManualLogin)) signedIn = co_await Authenticate(false);
    if (!signedIn) co_return "";

    Log(*this, "Login successfully, requesting server side access...");
    try {
        std::string token = co_await _platform->RequestToken(Provider, forceRefreshToken);
        if (!token.empty()) Log(*this, "Server authentication succeeded.");
        co_return token;
    } catch (const std::exception& error) {
        LogError(*this, "Google Play Authentication login failed because: {}", error.what());
    }
    co_return "";
}

Task<bool> GooglePlayAuthService::Authenticate(bool silent) {
    Log(*this, "{} Logging in with Google Play ID.", silent ? "Silently" : "Manual");
    try {
        const SignInStatus status = co_await _platform->Authenticate(Provider, silent);
        const bool succeeded = status == SignInStatus::Success;
        if (silent) {
            Log(*this, "Silent Google Play Sign-In login {}.", succeeded ? "successful" : "unsuccessful");
        } else {
            Log(*this, "Manual Google Play Sign-In login {}.", enumName(status));
            _signInWasCancelled = status == SignInStatus::Canceled;
        }
        co_return succeeded;
    } catch (const std::exception& error) {
        LogError(*this, "{} Google Play Sign-In login failed because: {}", silent ? "Silent" : "Manual", error.what());
    }
    co_return false;
}

std::string GooglePlayAuthService::UserId() const {
    const SocialAccount* account = _platform->Account(Provider);
    return account ? account->Id : "";
}
