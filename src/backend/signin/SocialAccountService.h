#pragma once
#include "engine/base/scope.h"
#include "outside/SocialSignIn.h"

// How to sign in: silently, by asking the player, or by asking only if the silent sign-in fails.
enum class LoginFlags { SilentLogin = 2, ManualLogin = 4, AllMethods = -1 };
constexpr bool Allows(LoginFlags flags, LoginFlags method) { return (int(flags) & int(method)) != 0; }

// The player's account with a third-party provider, which identifies the player to the backend. If a sign-in fails, the
// error is logged and SignIn returns an empty string.
class SocialAccountService : public LivingObject {
public:
    static constexpr const char* LogPackage = "AuthenticationServices";
    explicit SocialAccountService(LoginKinds provider) : Provider(provider) {}
    const LoginKinds Provider;

    virtual Task<> Initialize() = 0;
    bool Initialized() const { return _initialized; }

    virtual Task<std::string> SignIn(LoginFlags loginFlags, bool forceRefreshToken = false) = 0;  // returns a token
    bool SignInWasCancelled() const { return _signInWasCancelled; }  // whether the player cancelled the last sign-in
    // Sets whether the game can sign in silently on later launches.
    void RememberSignIn(bool remember) { _platform->Remember(Provider, remember); }

    virtual std::string UserId() const = 0;              // empty while nobody is signed in
    virtual std::string UserName() const { return ""; }  // sent to the backend unless empty, like UserEmail
    virtual std::string UserEmail() const { return ""; }

protected:
    Inject<ISocialSignIn> _platform;
    bool _initialized = false, _signInWasCancelled = false;
};
