#include "backend/signin/FacebookService.h"

#include "backend/client/PackageLog.h"

Task<> FacebookService::Initialize() {
    if (_initialized) co_return Log(*this, "Initialization has already been performed.");
    Log(*this, "Initializing.");
    co_await Authenticate(true);
    Log(*this, "Initialization complete.");
    _initialized = true;
}

Task<std::string> FacebookService::SignIn(LoginFlags loginFlags, bool) {
    if (!_initialized) {
        LogError(*this, "SignIn cannot be used before FacebookService has been initialized.");
        co_return "";
    }
    const bool isEnough = !_accessToken.empty() && Allows(loginFlags, LoginFlags::SilentLogin);
    if (!isEnough && Allows(loginFlags, LoginFlags::ManualLogin)) co_await LoginWithFacebook();
    co_return _accessToken;
}

Task<> FacebookService::LoginWithFacebook() {
    Log(*this, "Logging in with Facebook.");
    if (!_accessToken.empty()) {
        Log(*this, "Logging out of Facebook SDK.");
        _platform->SignOut(Provider);
        RememberSignIn(false);
    }
    Log(*this, "Logging into Facebook SDK with read permissions.");
    const SignInStatus status = co_await Authenticate(false);
    if (_accessToken.empty())
        co_return LogError(*this, "Login to Facebook failed, Cancelled: {}, Error: {}", _signInWasCancelled,
                           status == SignInStatus::Success ? "no token" : enumName(status));
    RememberSignIn(true);
    Log(*this, "Fetched Facebook user name: {}", UserName());
}

Task<SignInStatus> FacebookService::Authenticate(bool silent) {
    _account = {};
    _accessToken.clear();
    SignInStatus status = SignInStatus::InternalError;
    try {
        status = co_await _platform->Authenticate(Provider, silent);
        if (status == SignInStatus::Success) {
            _account = *_platform->Account(Provider);
            _accessToken = co_await _platform->RequestToken(Provider, false);
        }
    } catch (const std::exception& error) {
        LogError(*this, "{}", error.what());
    }
    _signInWasCancelled = status == SignInStatus::Canceled;
    co_return status;
}
