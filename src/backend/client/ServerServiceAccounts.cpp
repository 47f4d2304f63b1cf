#include <algorithm>

#include "backend/client/PackageLog.h"
#include "backend/client/PlayFabAPIException.h"
#include "backend/client/ServerService.h"
#include "outside/BackendClient.h"
#include "outside/DeviceId.h"

// Links and unlinks third-party accounts, which identify the player on any device.

SocialAccountService& ServerService::Account(LoginKinds provider) const {
    const auto account = std::ranges::find(_accounts, provider, &SocialAccountService::Provider);
    if (account == _accounts.end()) throw Error("[ServerService] The game has no sign-in to {}", enumName(provider));
    return **account;
}

Task<bool> ServerService::IsLinked(LoginKinds provider) {
    const std::string localId = Account(provider).UserId();
    if (localId.empty()) {
        Log(*this, "No local {} player ID found.", enumName(provider));
        co_return false;
    }
    const Answer<AccountInfo> answer = co_await _client->GetAccountInfo();
    if (answer.Error) LogWarning(*this, "Account result null");
    co_return answer.Result.LinkedId(provider) == localId;
}

Task<bool> ServerService::HasForeignLink(LoginKinds provider) {
    Log(*this, "Checking for foreign linked {} account.", enumName(provider));
    const Answer<AccountInfo> answer = co_await _client->GetAccountInfo();
    VerifyPlayFabError(answer.Error);
    const std::string linkedId = answer.Result.LinkedId(provider);
    co_return !linkedId.empty() && linkedId != Account(provider).UserId();
}

Task<bool> ServerService::IsSourcePhoneLinked() {
    const Answer<AccountInfo> answer = co_await _client->GetAccountInfo();
    const auto [first, last] = answer.Result.Links.equal_range(LoginKinds::Android);
    co_return std::any_of(first, last, [this](const auto& link) { return link.second == _deviceId->Text(); });
}

Task<AccountLinkResult> ServerService::LinkAccount(LoginKinds provider, std::string identityToken, bool forceLink) {
    if (identityToken.empty()) {
        LogError(*this, "Cannot link {} account with empty identity token.", enumName(provider));
        co_return AccountLinkResult::Failed;
    }
    const AccountLinkResult result =
        co_await _server.Authentication.Link(provider, std::move(identityToken), forceLink);
    if (result == AccountLinkResult::Successful) RememberAccount(provider);
    co_return result;
}

Task<AccountUnlinkResult> ServerService::UnlinkAccount(LoginKinds kind) {
    const AccountUnlinkResult result = co_await _server.Authentication.Unlink(kind);
    // Stop signing in automatically. Otherwise, later starts on this device would log in as whichever player links this
    // account next.
    if (result == AccountUnlinkResult::Successful && IsSocial(kind)) Account(kind).RememberSignIn(false);
    co_return result;
}
