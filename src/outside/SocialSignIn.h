#pragma once
#include "engine/base/task.h"
#include "outside/LoginKinds.h"

ENUM(SignInStatus, Success, InternalError, Canceled)

struct SocialAccount {
    std::string Id, Name, Email;
};

// Signs the player in with third-party accounts, so that the backend can recognise the player on any device.
class ISocialSignIn {
public:
    // A silent sign-in shows no UI, and succeeds only if an earlier sign-in was remembered. Any sign-in may throw.
    virtual Task<SignInStatus> Authenticate(LoginKinds provider, bool silent) = 0;
    // Returns a token with which the backend can verify the account, or an empty string. Treat the token like a
    // password.
    virtual Task<std::string> RequestToken(LoginKinds provider, bool forceRefresh) = 0;
    virtual const SocialAccount* Account(LoginKinds provider) const = 0;  // null while the player is not signed in
    virtual void SignOut(LoginKinds provider) = 0;

    // Sets whether the sign-in is remembered, so that later silent sign-ins succeed.
    virtual void Remember(LoginKinds provider, bool remember) = 0;

    bool DebugLogEnabled = false;  // logs the outcome of sign-in attempts

protected:
    ~ISocialSignIn() = default;
};
