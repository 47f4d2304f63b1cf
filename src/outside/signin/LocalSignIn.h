#pragma once
#include <set>

#include "engine/base/scope.h"
#include "outside/SocialSignIn.h"

class CredentialStore;
class LocalBackend;
class MockPlatformDialog;

// Stands in for all account providers. They share one account. The player signs in through a MockPlatformDialog, and
// the local backend issues the tokens.
class LocalSignIn final : public LivingObject, public ISocialSignIn {
public:
    Task<SignInStatus> Authenticate(LoginKinds provider, bool silent) override;
    Task<std::string> RequestToken(LoginKinds provider, bool forceRefresh) override;
    const SocialAccount* Account(LoginKinds provider) const override;
    void SignOut(LoginKinds provider) override { _signedIn.erase(provider); }
    void Remember(LoginKinds provider, bool remember) override;

    SocialAccount Person{"local-player", "Local Player", "player@tollmark.example"};

    // The outcome of the next sign-in, for tests and debugging. Silent sign-ins ignore it. With NoToken, the player is
    // signed in, but the next token request returns an empty string.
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
