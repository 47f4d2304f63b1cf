#pragma once
#include "backend/signin/SocialAccountService.h"

class FacebookService : public SocialAccountService {
public:
    FacebookService() : SocialAccountService(LoginKinds::Facebook) {}
    ~FacebookService() override { end(); }

    Task<> Initialize() override;  // restores the sign-in from an earlier run
    Task<std::string> SignIn(LoginFlags loginFlags, bool forceRefreshToken = false) override;
    std::string UserId() const override { return _account.Id; }
    std::string UserName() const override { return _account.Name; }
    std::string UserEmail() const override { return _account.Email; }

private:
    Task<> LoginWithFacebook();
    Task<SignInStatus> Authenticate(bool silent);

    SocialAccount _account;
    std::string _accessToken;
};
