#pragma once
#include "engine/base/scope.h"
#include "outside/SocialSignIn.h"

// How to sign in: without being seen, by asking the player, or the one after the other.
enum class LoginFlags { SilentLogin = 2, ManualLogin = 4, AutoLogin = SilentLogin, AllMethods = -1 };

// The player's games account. What goes wrong with it is logged, and gives an empty text.
class GooglePlayAuthService : public Living {
public:
    static constexpr const char* LogPackage = "AuthenticationServices";
    ~GooglePlayAuthService() override { end(); }

    void Initialize();
    bool Initialized() const { return _initialized; }

    Task<std::string> SignInToGooglePlayAsync(LoginFlags loginFlags,
                                              bool forceRefreshToken);  // a token for the backend
    bool SignInWasCancelled() const { return _signInWasCancelled; }     // the player said no the last time
    std::string GetGooglePlayGamesPlayerId() const;
    void RememberSignIn(bool remember) { _platform->Remember(Provider, remember); }  // for silent ones

private:
    Task<bool> Authenticate(bool silent);

    static constexpr auto Provider = SignInProviders::GooglePlayGames;
    Inject<ISocialSignIn> _platform;
    bool _initialized = false, _signInWasCancelled = false;
};
