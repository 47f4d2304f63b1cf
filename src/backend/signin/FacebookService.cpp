#include "backend/signin/FacebookService.h"

#include "backend/client/PackageLog.h"

Task<> FacebookService::Initialize() {
    if (_initialized) co_return Log(*this, "Initialization has already been performed.");
    Log(*this, "Initializing.");
    co_await SignIn(true);
    Log(*this, "Initialization complete.");
    _initialized = true;
}

Task<bool> FacebookService::LoginWithFacebook() {
    if (!Guard("LoginWithFacebook")) co_return false;
    Log(*this, "Logging in with Facebook.");
    if (IsLoggedIn()) {
        Log(*this, "Logging out of Facebook SDK.");
        _platform->SignOut(Provider);
        _platform->Remember(Provider, false);
    }
    Log(*this, "Logging into Facebook SDK with read permissions.");
    const SignInStatus status = co_await SignIn(false);
    if (!IsLoggedIn()) {
        LogError(*this, "Login to Facebook failed, Cancelled: {}, Error: {}", status == SignInStatus::Canceled,
                 status == SignInStatus::Success ? "no token" : enumName(status));
        co_return false;
    }
    _platform->Remember(Provider, true);
    Log(*this, "Fetched Facebook user name: {}", UserName());
    co_return true;
}

Task<SignInStatus> FacebookService::SignIn(bool silent) {
    _account = {};
    _accessToken.clear();
    try {
        const SignInStatus status = co_await _platform->Authenticate(Provider, silent);
        if (status != SignInStatus::Success) co_return status;
        _account = *_platform->Account(Provider);
        _accessToken = co_await _platform->RequestToken(Provider, false);
        co_return status;
    } catch (const std::exception& error) {
        LogError(*this, "{}", error.what());
    }
    co_return SignInStatus::InternalError;
}

bool FacebookService::Guard(const char* caller) const {
    if (!_initialized) LogError(*this, "{} cannot be used before FacebookService has been initialized.", caller);
    return _initialized;
}
