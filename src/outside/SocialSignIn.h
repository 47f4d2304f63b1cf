#pragma once
#include "engine/base/task.h"
#include "outside/LoginKinds.h"

ENUM(SignInStatus, Success, InternalError, Canceled)

struct SocialAccount {
    std::string Id, Name, Email;
};

// Signs the player in to accounts with other companies. The backend can recognise the player by such an account on any
// device.
class ISocialSignIn {
public:
    // A silent attempt shows nothing, and succeeds only for a sign-in that was remembered. Any attempt may throw.
    virtual Task<SignInStatus> Authenticate(LoginKinds provider, bool silent) = 0;
    // Returns a token that proves the account to the backend; empty when there is none. It is as secret as a password.
    virtual Task<std::string> RequestToken(LoginKinds provider, bool forceRefresh) = 0;
    virtual const SocialAccount* Account(LoginKinds provider) const = 0;  // null while nobody is signed in
    virtual void SignOut(LoginKinds provider) = 0;

    // Sets whether later starts sign in by themselves.
    virtual void Remember(LoginKinds provider, bool remember) = 0;

    bool DebugLogEnabled = false;  // logs how each attempt ended, for testers

protected:
    ~ISocialSignIn() = default;
};
