#include <algorithm>

#include "backend/client/BackendEvents.h"
#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "backend/client/ServerService.h"
#include "backend/client/util/StringExtensions.h"
#include "backend/signin/AppleAuthService.h"
#include "backend/signin/FacebookService.h"
#include "outside/BackendClient.h"
#include "outside/DeviceId.h"

// The accounts by which the backend knows a player on any device.

std::string ServerService::GetGooglePlayGamesPlayerID() const {
    const GooglePlayAuthService* googlePlay = _authServices.GooglePlayAuthService;
    if (googlePlay && googlePlay->Initialized()) return googlePlay->GetGooglePlayGamesPlayerId();
    LogWarning(*this, "Cannot check if PlayFab account is linked to Google Play when {}.",
               googlePlay ? "not Initialized" : "_googlePlayAuthService is null");
    return "";
}

Task<bool> ServerService::IsPlayfabAccountLinkedToGooglePlayAccount() {
    const std::string localId = GetGooglePlayGamesPlayerID();
    if (localId.empty()) {
        LogWarning(*this, "No local Google Play Games player ID found.");
        co_return false;
    }
    const Answer<AccountInfo> answer = co_await _client->GetAccountInfo();
    const std::string linkedId = answer.Result.LinkedId(LoginKinds::GooglePlayGames);
    if (linkedId.empty())
        LogWarning(*this, answer.Error ? "Account result null" : "Account Info google info null");
    else
        Log(*this, "Local Google ID: {}, Linked Google ID: {}", localId, linkedId);
    co_return linkedId == localId;
}

Task<std::string> ServerService::LoginToGooglePlayServices(LoginFlags loginFlags, bool forceRefreshToken) {
    std::string token;
    if (GooglePlayAuthService* googlePlay = _authServices.GooglePlayAuthService)
        token = co_await googlePlay->SignInToGooglePlayAsync(loginFlags, forceRefreshToken);
    // Most players have no such account, and a silent attempt is made at every start.
    if (token.empty() && loginFlags != LoginFlags::SilentLogin) LogWarning(*this, "Google Play sign-in failed.");
    co_return token;
}

bool ServerService::GooglePlaySignInWasCancelled() const {
    return _authServices.GooglePlayAuthService && _authServices.GooglePlayAuthService->SignInWasCancelled();
}

void ServerService::RememberGooglePlaySignIn() {
    if (GooglePlayAuthService* googlePlay = _authServices.GooglePlayAuthService) googlePlay->RememberSignIn(true);
}

Task<bool> ServerService::LogInPlayFabWithGooglePlayAccount() {
    const GooglePlayAuthService* googlePlay = _authServices.GooglePlayAuthService;
    if (!googlePlay || !googlePlay->Initialized()) {
        LogError(*this, "Cannot log in with Google Play account when _googlePlayAuthService is {}.",
                 googlePlay ? "not initialised" : "null");
        co_return false;
    }
    Log(*this, "Logging into Google Play Services.");
    const std::string token = co_await LoginToGooglePlayServices(LoginFlags::SilentLogin, false);
    if (token.empty()) {
        _client->ForgetAllCredentials();
        Log(*this, "Cannot log in with Google Play silently.");
        co_return false;
    }
    Log(*this, "Attempting PlayFab login with Google Play.");
    std::optional<PlayFabUser> identity;
    try {
        identity = co_await _server.Authentication.LoginGooglePlay(token, false);
    } catch (const std::exception& error) {
        LogError(*this, "PlayFab login with Google failed: {}", error.what());
    }
    const bool withGooglePlay = identity.has_value();
    if (!withGooglePlay) {
        LogWarning(*this, "Google login to PlayFab has failed. Logging in anonymously instead.");
        identity = co_await _server.Authentication.LoginAnonymous();
    }
    if (!identity) {
        LogError(*this, "Anonymous login failed.");
        co_return false;
    }
    SetUser(*identity);
    co_await LoadLoginResultData();
    if (withGooglePlay) publish(SocialUserLoggedInEvent{"GooglePlay", identity->NewUser});
    co_return withGooglePlay;
}

Task<AccountLinkResult> ServerService::LinkGooglePlayAccount(std::string identityToken, bool forceLink) {
    if (!_authServices.GooglePlayAuthService) {
        LogWarning(*this, "Cannot link GooglePlay account when _googlePlayAuthService is null.");
        co_return AccountLinkResult::Failed;
    }
    if (identityToken.empty()) {
        LogError(*this, "Cannot link GooglePlay account with empty identity token.");
        co_return AccountLinkResult::Failed;
    }
    const AccountLinkResult result =
        co_await _server.Authentication.Link(LinkTypes::GooglePlay, identityToken, forceLink);
    Log(*this, "Finished linking GooglePlay account with result {}.", enumName(result));
    if (result == AccountLinkResult::Successful) RememberGooglePlaySignIn();
    co_return result;
}

Task<AccountUnlinkResult> ServerService::UnlinkGooglePlayAccount() {
    if (!_authServices.GooglePlayAuthService) {
        LogWarning(*this, "Cannot unlink GooglePlay account when _googlePlayAuthService is null.");
        co_return AccountUnlinkResult::Failed;
    }
    const AccountUnlinkResult result = co_await _server.Authentication.Unlink(LinkTypes::GooglePlay);
    Log(*this, "Finished unlinking GooglePlay account with result {}.", enumName(result));
    // Else this device would follow the account to whichever player links it next.
    if (result == AccountUnlinkResult::Successful) _authServices.GooglePlayAuthService->RememberSignIn(false);
    co_return result;
}

Task<bool> ServerService::IsSourcePhoneLinked() {
    const Answer<AccountInfo> answer = co_await _client->GetAccountInfo();
    const auto [first, last] = answer.Result.Links.equal_range(LoginKinds::AndroidDevice);
    co_return std::any_of(first, last, [this](const auto& link) { return link.second == _deviceId->Text(); });
}

Task<bool> ServerService::HasForeignLink(LoginKinds kind, std::string ownId) {
    Log(*this, "Checking for foreign linked {} account.", enumName(kind));
    const Answer<AccountInfo> answer = co_await _client->GetAccountInfo();
    VerifyPlayFabError(answer.Error);
    const std::string linkedId = answer.Result.LinkedId(kind);
    co_return !linkedId.empty() && linkedId != ownId;
}

// A login is good without it.
Task<> ServerService::UpdateAccountValue(Task<Answer<>> update, const char* what) {
    try {
        VerifyPlayFabError((co_await update).Error);
    } catch (const std::exception& error) {
        LogError(*this, "Failed to set {}: {}", what, error.what());
    }
}

Task<bool> ServerService::HasForeignLinkedAppleAccount() {
    InitialisationGuard("HasForeignLinkedAppleAccount");
    if (const AppleAuthService* apple = _authServices.AppleAuthService)
        co_return co_await HasForeignLink(LoginKinds::Apple, apple->UserId());
    LogError(*this, "Cannot call HasForeignLinkedAppleAccount when _appleAuthService is null.");
    co_return false;
}

Task<bool> ServerService::SignInToApple(bool useCacheIfPresent) {
    if (_authServices.AppleAuthService->LoggedIn()) co_return true;
    Log(*this, "Logging into Apple account.");
    if (co_await _authServices.AppleAuthService->LoginWithAppleId(useCacheIfPresent)) co_return true;
    LogWarning(*this, "Failed to log into Apple account.");
    co_return false;
}

Task<AccountLinkResult> ServerService::LinkAppleAccount() {
    const AppleAuthService* apple = _authServices.AppleAuthService;
    if (!apple) {
        LogWarning(*this, "Cannot link Apple account when _appleAuthService is null.");
        co_return AccountLinkResult::Failed;
    }
    if (!co_await SignInToApple(false)) co_return AccountLinkResult::Failed;
    const AccountLinkResult result = co_await _server.Authentication.Link(LinkTypes::Apple, apple->IdentityToken());
    Log(*this, "Finished linking Apple account with result {}.", enumName(result));
    if (result == AccountLinkResult::Successful) {
        SetLoginPlatform("apple");
        AppleLinkedAccountLoggedIn = true;
    }
    co_return result;
}

Task<bool> ServerService::LogInWithAppleAccount(bool useCacheIfPresent, bool createAccountIfNotLinked) {
    const AppleAuthService* apple = _authServices.AppleAuthService;
    if (!apple) {
        LogError(*this, "Cannot log in with Apple account when _appleAuthService is null.");
        co_return false;
    }
    if (!co_await SignInToApple(useCacheIfPresent)) co_return false;
    Log(*this, "Attempting to log into current account with Apple details.");
    std::optional<PlayFabUser> identity;
    try {
        identity = co_await _server.Authentication.LoginApple(apple->IdentityToken(), createAccountIfNotLinked);
        if (!identity) LogError(*this, "Failed to log in with Apple account.");
    } catch (const std::exception& error) {
        LogError(*this, "Failed to log in with Apple account: {}", error.what());
    }
    if (!identity) co_return false;

    SetUser(*identity);
    SetLoginPlatform("apple");
    AppleLinkedAccountLoggedIn = true;
    co_await LoadLoginResultData();
    if (!Trimmed(apple->UserEmail()).empty())
        co_await UpdateAccountValue(_client->AddOrUpdateContactEmail(apple->UserEmail()),
                                    "contact email to apple email");
    publish(SocialUserLoggedInEvent{"Apple", identity->NewUser});
    co_return true;
}

bool ServerService::CanUseFacebook(const char* what) const {
    const FacebookService* facebook = _authServices.FacebookService;
    if (facebook && facebook->Initialized()) return true;
    LogWarning(*this, "Cannot {} {}.", what,
               facebook ? "before _facebookService has been initialized" : "when _facebookService is null");
    return false;
}

Task<bool> ServerService::HasForeignLinkedFacebookAccount() {
    InitialisationGuard("HasForeignLinkedFacebookAccount");
    const FacebookService* facebook = _authServices.FacebookService;
    if (facebook && facebook->Initialized())
        co_return co_await HasForeignLink(LoginKinds::Facebook, facebook->FBUserId());
    LogWarning(*this, "HasForeignLinkedFacebookAccount cannot be called {}.",
               facebook ? "before _facebookService has not been initialized" : "when _facebookService is null");
    co_return false;
}

Task<bool> ServerService::SignInToFacebook() {
    if (_authServices.FacebookService->IsLoggedIn()) co_return true;
    Log(*this, "Logging into Facebook account.");
    if (co_await _authServices.FacebookService->LoginWithFacebook()) co_return true;
    LogWarning(*this, "Failed to log into Facebook account.");
    co_return false;
}

Task<AccountLinkResult> ServerService::LinkFacebookAccount() {
    if (!CanUseFacebook("link Facebook account") || !co_await SignInToFacebook()) co_return AccountLinkResult::Failed;
    const AccountLinkResult result =
        co_await _server.Authentication.Link(LinkTypes::Facebook, _authServices.FacebookService->FBAccessToken());
    Log(*this, "Finished linking Facebook account with result {}.", enumName(result));
    if (result == AccountLinkResult::Successful) {
        SetLoginPlatform("fb");
        FacebookLinkedAccountLoggedIn = true;
    }
    co_return result;
}

Task<bool> ServerService::LogInWithFacebookAccount(bool createAccountIfNotLinked) {
    if (!CanUseFacebook("log in with Facebook") || !co_await SignInToFacebook()) co_return false;
    const FacebookService& facebook = *_authServices.FacebookService;
    Log(*this, "Logging into account with Facebook.");
    std::optional<PlayFabUser> identity;
    try {
        identity = co_await _server.Authentication.LoginFacebook(facebook.FBAccessToken(), createAccountIfNotLinked);
        if (!identity) LogError(*this, "Failed to log into account with Facebook.");
    } catch (const std::exception& error) {
        LogError(*this, "Failed to log into account with Facebook: {}", error.what());
    }
    if (!identity) co_return false;

    SetUser(*identity);
    SetLoginPlatform("fb");
    FacebookLinkedAccountLoggedIn = true;
    Log(*this, "Successfully logged in with Facebook account.");
    co_await LoadLoginResultData();
    const std::string name = facebook.UserName(), email = facebook.UserEmail();
    if (!Trimmed(name).empty() && name != identity->DisplayName)
        co_await UpdateAccountValue(_client->UpdateUserTitleDisplayName(name), "display name to facebook user name");
    if (!Trimmed(email).empty())
        co_await UpdateAccountValue(_client->AddOrUpdateContactEmail(email), "contact email to facebook email");
    Log(*this, "Logged in to user ID: {} [Master ID: {}]", identity->UserTitleId, identity->UserMasterId);
    publish(SocialUserLoggedInEvent{"Facebook", identity->NewUser});
    co_return true;
}
