#pragma once
#include "engine/base/scope.h"
#include "outside/SocialSignIn.h"

// How to sign in: without being seen, by asking the player, or the one after the other.
enum class LoginFlags { SilentLogin = 2, ManualLogin = 4, AllMethods = -1 };
constexpr bool Allows(LoginFlags flags, LoginFlags method) { return (int(flags) & int(method)) != 0; }

// The player's account with one provider, by which the backend can know them. What goes wrong with it is logged, and
// gives an empty text.
class SocialAccountService : public Living {
public:
    static constexpr const char* LogPackage = "AuthenticationServices";
    explicit SocialAccountService(LoginKinds provider) : Provider(provider) {}
    const LoginKinds Provider;

    virtual Task<> Initialize() = 0;
    bool Initialized() const { return _initialized; }

    virtual Task<std::string> SignIn(LoginFlags loginFlags, bool forceRefreshToken = false) = 0;  // gives a token
    bool SignInWasCancelled() const { return _signInWasCancelled; }                  // the player said no the last time
    void RememberSignIn(bool remember) { _platform->Remember(Provider, remember); }  // for silent ones

    virtual std::string UserId() const = 0;              // empty while nobody is signed in
    virtual std::string UserName() const { return ""; }  // this and the next only where the backend is to have them
    virtual std::string UserEmail() const { return ""; }

protected:
    Inject<ISocialSignIn> _platform;
    bool _initialized = false, _signInWasCancelled = false;
};
