#include "outside/signin/LocalSignIn.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/canvas/texts.h"
#include "outside/LocalBackend.h"
#include "outside/dialog/MockPlatformDialog.h"
#include "outside/signin/CredentialStore.h"

static std::string rememberedKey(LoginKinds provider) {
    // Keep this longer name: players' devices have already stored the GooglePlay credential under it.
    return provider == LoginKinds::GooglePlay ? "SignedInGooglePlayGames" : "SignedIn" + enumName(provider);
}

Task<SignInStatus> LocalSignIn::Authenticate(LoginKinds provider, bool silent) {
    co_await nextFrame();
    SignInStatus status = SignInStatus::Canceled;
    if (!silent)
        status = co_await SignInManually(provider);
    else if (_credentials->GetString(rememberedKey(provider)) == Person.Id)
        status = SignInStatus::Success;
    if (DebugLogEnabled) logInfo("Sign-in with {}, silent {}: {}", enumName(provider), silent, enumName(status));
    if (status == SignInStatus::Success) _signedIn.insert(provider);
    co_return status;
}

Task<SignInStatus> LocalSignIn::SignInManually(LoginKinds provider) {
    switch (std::exchange(Next, Outcomes::AskThePlayer)) {
        case Outcomes::NoToken: _withholdsToken = true; co_return SignInStatus::Success;
        case Outcomes::Succeed: co_return SignInStatus::Success;
        case Outcomes::Cancel: co_return SignInStatus::Canceled;
        case Outcomes::Fail: co_return SignInStatus::InternalError;
        case Outcomes::Throw: throw Error("{} broke off", enumName(provider));
        case Outcomes::AskThePlayer: break;
    }
    const Texts& texts = Texts::current();
    const int pressed = co_await _dialog->Ask({.Title = texts("Sheet_SignInTitle"),
                                               .Text = Person.Name + "\n" + Person.Email,
                                               .Buttons = {texts("Sheet_SignIn"), texts("Sheet_Cancel")}});
    co_return pressed == 0 ? SignInStatus::Success : SignInStatus::Canceled;
}

Task<std::string> LocalSignIn::RequestToken(LoginKinds provider, bool) {
    if (!Account(provider) || std::exchange(_withholdsToken, false)) {
        co_await nextFrame();
        co_return "";
    }
    co_return (co_await _backend->IssueToken(provider, Person.Id)).Result;
}

const SocialAccount* LocalSignIn::Account(LoginKinds provider) const {
    return _signedIn.contains(provider) ? &Person : nullptr;
}

void LocalSignIn::Remember(LoginKinds provider, bool remember) {
    if (remember && Account(provider))
        _credentials->SetString(rememberedKey(provider), Person.Id);
    else if (!remember)
        _credentials->DeleteKey(rememberedKey(provider));
}
