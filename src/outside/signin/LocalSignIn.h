#pragma once
#include <set>

#include "engine/base/scope.h"
#include "outside/SocialSignIn.h"

class CredentialStore;
class LocalBackend;
class MockPlatformDialog;

// Stands in for all providers of accounts. They all know the same person, who signs in with a press in a
// MockPlatformDialog. The local backend issues their tokens.
class LocalSignIn final : public LivingObject, public ISocialSignIn {
public:
    Task<SignInStatus> Authenticate(LoginKinds provider, bool silent) override;
    Task<std::string> RequestToken(LoginKinds provider, bool forceRefresh) override;
    const SocialAccount* Account(LoginKinds provider) const override;
    void SignOut(LoginKinds provider) override { _signedIn.erase(provider); }
    void Remember(LoginKinds provider, bool remember) override;

    SocialAccount Person{"local-player", "Local Player", "player@tollmark.example"};

    // Lets tests and testers decide how the next sign-in ends, instead of asking the player. Silent sign-ins do not
    // count. After NoToken, the player is signed in, but the next request for a token gets none.
    enum class Outcomes { AskThePlayer, Succeed, Cancel, Fail, Throw, NoToken };
    Outcomes Next = Outcomes::AskThePlayer;

private:
    Task<SignInStatus> SignInManually(LoginKinds provider);

    Inject<CredentialStore> _credentials;
    Inject<LocalBackend> _backend;
    Inject<MockPlatformDialog> _dialog;
    std::set<LoginKinds> _signedIn;
    bool _withholdsToken = false;
};
