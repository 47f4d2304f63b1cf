#pragma once
#include <set>

#include "engine/base/scope.h"
#include "outside/SocialSignIn.h"

class CredentialStore;
class LocalBackend;
class PlainSheet;

// Stands in for all providers. They know one person, who signs in by a press on the plain sheet, and the local backend
// knows their tokens.
class LocalSignIn final : public Living, public ISocialSignIn {
public:
    Task<SignInStatus> Authenticate(LoginKinds provider, bool silent) override;
    Task<std::string> RequestToken(LoginKinds provider, bool forceRefresh) override;
    const SocialAccount* Account(LoginKinds provider) const override;
    void SignOut(LoginKinds provider) override { _signedIn.erase(provider); }
    void Remember(LoginKinds provider, bool remember) override;

    SocialAccount Person{"local-player", "Local Player", "player@tollmark.example"};

    // With these members, tests and testers decide the next sign-in that would show the sheet. With NoToken it
    // succeeds, but the next request for a token gets none.
    enum class Outcomes { AskThePlayer, Succeed, Cancel, Fail, Throw, NoToken };
    Outcomes Next = Outcomes::AskThePlayer;

private:
    Task<SignInStatus> SignInManually(LoginKinds provider);

    Inject<CredentialStore> _credentials;
    Inject<LocalBackend> _backend;
    Inject<PlainSheet> _sheet;
    std::set<LoginKinds> _signedIn;
    bool _withholdsToken = false;
};
