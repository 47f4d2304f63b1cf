#pragma once
#include "engine/base/scope.h"
#include "outside/SocialSignIn.h"

// The player's Facebook account. What goes wrong with it is logged.
class FacebookService : public Living {
public:
    static constexpr const char* LogPackage = "AuthenticationServices";
    ~FacebookService() override { end(); }

    Task<> Initialize();  // takes up a login of an earlier run
    bool Initialized() const { return _initialized; }

    Task<bool> LoginWithFacebook();  // always asks the player
    bool IsLoggedIn() const { return !_accessToken.empty(); }
    std::string FBAccessToken() const { return Guard("FBAccessToken") ? _accessToken : ""; }
    std::string FBUserId() const { return Guard("FBUserId") ? _account.Id : ""; }
    const std::string& UserName() const { return _account.Name; }
    const std::string& UserEmail() const { return _account.Email; }

private:
    bool Guard(const char* caller) const;
    Task<SignInStatus> SignIn(bool silent);

    static constexpr auto Provider = SignInProviders::Facebook;
    Inject<ISocialSignIn> _platform;
    SocialAccount _account;
    std::string _accessToken;
    bool _initialized = false;
};
