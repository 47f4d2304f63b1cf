#pragma once
#include "backend/signin/SocialAccountService.h"

class GooglePlayAuthService : public SocialAccountService {
public:
    GooglePlayAuthService() : SocialAccountService(LoginKinds::GooglePlay) {}
    ~GooglePlayAuthService() override { end(); }

    Task<> Initialize() override;
    Task<std::string> SignIn(LoginFlags loginFlags, bool forceRefreshToken = false) override;
    std::string UserId() const override;

private:
    Task<bool> Authenticate(bool silent);
};
