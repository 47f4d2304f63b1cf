#include "account/linking/AccountLinkRow.h"

#include <utility>

#include "account/api/AccountMessages.h"
#include "backend/client/ServerService.h"
#include "backend/game/CloudSave.h"
#include "core/application/ScopedProgressPopup.h"
#include "core/config/ConfigService.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/SaveVersion.h"
#include "core/text/DateText.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/SavePreferences.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "engine/scene/prefab.h"
#include "level/api/LevelLayoutSet.h"
#include "localisation/labels/UILocLabelTextMesh.h"

CONTENT(AccountLinkRow, _name, "_googlePlayLinkedGroup", _linkLook, "_googlePlayNotLinkedGroup", _unlinkLook,
        "_googlePlayLoadingGroup", _loadingLook, ACTION(UI_GooglePlayLinkingButtonClicked))

static constexpr auto GamesAccount = LoginKinds::GooglePlay;
static ServerService& Backend() { return ServerService::ServerInterpreter(); }

void AccountLinkRow::Refresh(bool hasFailed) {
    _name->Set(LocID(hasFailed ? "Error_NoInternet_Title" : "Settings_Games"));
    run(UpdateGoogleLinkState());
}

Task<> AccountLinkRow::UpdateGoogleLinkState() {
    const bool isOffered = _unlocks && _unlocks->CheckIsUnlocked(SystemUnlockingTypes::AccountLinking);
    object().setActive(isOffered);
    if (!isOffered) co_return;
    ShowOnly(_loadingLook.get());
    bool isLinked = false;  // if the check fails, the button offers to link
    try {
        isLinked = co_await Backend().IsLinked(GamesAccount);
    } catch (const std::exception& error) {
        logException(error);
    }
    ShowOnly(isLinked ? _unlinkLook.get() : _linkLook.get());
}

void AccountLinkRow::ShowOnly(const SceneObject* look) {
    for (const auto& each : {_linkLook, _unlinkLook, _loadingLook}) each->setActive(each.get() == look);
}

void AccountLinkRow::UI_GooglePlayLinkingButtonClicked() { run(GooglePlayLinkingButtonClicked()); }

Task<> AccountLinkRow::GooglePlayLinkingButtonClicked() {
    if (_isChangingLink) co_return;
    const ScopedFlag changing(_isChangingLink);
    const ScopedProgressPopup progress;
    bool hasFailed = false;
    try {
        const bool isLinked = co_await Backend().IsLinked(GamesAccount);
        Task<> change = isLinked ? Unlink() : Link();
        co_await change;
    } catch (const std::exception& error) {
        logException(error);
        hasFailed = true;
    }
    Refresh(hasFailed);
}

Task<> AccountLinkRow::Unlink() {
    logInfo("Unlinking Google Play");
    const AccountUnlinkResult result = co_await Backend().UnlinkAccount(GamesAccount);
    if (result == AccountUnlinkResult::Failed) throw Error("Unlinking Google Play - Failure");
    logInfo("Unlinking Google Play result: {}", enumName(result));
}

Task<std::string> AccountLinkRow::SignIn() {
    logInfo("Logging in and Linking Google Play");
    SocialAccountService& account = Backend().Account(GamesAccount);
    std::string token = co_await account.SignIn(LoginFlags::AllMethods);
    if (token.empty() && !account.SignInWasCancelled()) {  // do not ask again if the player has cancelled
        logWarning("Normal Login didnt return a token, Trying to force refresh the token creation");
        token = co_await account.SignIn(LoginFlags::AllMethods, true);
    }
    logInfo("Google Play Logged in ");
    co_return token;
}

Task<> AccountLinkRow::Link() {
    const std::string token = co_await SignIn();
    if (token.empty()) co_return logInfo("Linking Google Play - Not attempted because Google Identity Token was empty");
    const AccountLinkResult result = co_await Backend().LinkAccount(GamesAccount, token);
    logInfo("Google Play Linking Result {}", enumName(result));
    switch (result) {
        case AccountLinkResult::Failed: throw Error("Linking Google Play - Failure");
        case AccountLinkResult::AccountAlreadyHasLink: logInfo("Linked Account Already Has Link"); break;
        case AccountLinkResult::Successful: logInfo("Linking Google Play - Success"); break;
        case AccountLinkResult::LinkedAccountAlreadyClaimed:
            logInfo("Link has already been claimed now it will show a popup to choose");
            _contestedToken = token;
            _otherGame = co_await LoadOtherGame(token);
            publish(UIAccountAlreadyHasLinkEvent{.Local = Summarize(*_playerDataService->GetSaveData()),
                                                 .Cloud = Summarize(_otherGame),
                                                 .OnLocalSaveSelected = callback([this] { run(SelectLocalSave()); }),
                                                 .OnCloudSaveSelected = callback(&AccountLinkRow::SelectCloudSave)});
            break;
    }
}

// Returns an empty save if the other game cannot be loaded. The player can still choose it, but sees no details.
Task<SaveData> AccountLinkRow::LoadOtherGame(std::string token) {
    try {
        co_return co_await _cloudSave->GetSaveOfAccount(GamesAccount, std::move(token));
    } catch (const std::exception& error) {
        logWarning("The other game cannot be shown: {}", error.what());
    }
    co_return SaveData();
}

SavedGameSummary AccountLinkRow::Summarize(const SaveData& save) const {
    const auto* levels = _configService->GetDynamicConfig<LevelLayoutSet>(ConfigService::DEFAULT_ID);
    if (!save.PlayerAccountData || !levels) return {};
    const AccountData& account = *save.PlayerAccountData;
    const auto gems = account.Currencies.find(CurrencyTypes::Gem);
    return {.Quarry = levels->GetSavedLevelIndex(account.MainCampaignData->CurrentMainLevelId) + 1,
            .Gems = gems == account.Currencies.end() ? 0 : gems->second,
            .LastPlayed = account.SaveVersion->LastSaved};
}

// Links the Google Play account to the local game. This unlinks the other game, so a copy of its save is kept on this
// device, if it could be loaded.
Task<> AccountLinkRow::SelectLocalSave() {
    ShowOnly(_loadingLook.get());
    if (_otherGame.PlayerAccountData) _playerDataService->KeepCopyOf(std::exchange(_otherGame, {}), "other-account");
    bool isLinked = false;
    try {
        const std::string token = std::exchange(_contestedToken, "");
        isLinked = co_await Backend().LinkAccount(GamesAccount, token, true) == AccountLinkResult::Successful;
    } catch (const std::exception& error) {
        logException(error);
    }
    Refresh(!isLinked);
}

// Switches to the other game: quits without saving, and the next start logs in to that game.
void AccountLinkRow::SelectCloudSave() {
    _contestedToken.clear();
    _preferences->setText(LinkSourceKey, _playerDataService->GetPlayerId());
    _preferences->setText(LinkTimeKey, ToUnixTimeStampString(_timeService->Now()));
    SavePreferences(*_preferences);
    publish(UIShowIAPPurchaseInProgressPopupEvent());
    // Set the local save aside first, so that the next start finds only the other game.
    run(_playerDataService->LocalClearData());
    Backend().RememberAccount(GamesAccount);
}
