#include <algorithm>

#include "account/api/AccountMessages.h"
#include "backend/client/ServerService.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "backend/remoteconfig/RemoteConfigService.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/DebugPassword.h"
#include "core/save/data/SaveVersion.h"
#include "debug/DebugService.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/console/KeptLog.h"
#include "engine/platform/clipboard.h"
#include "engine/platform/events.h"
#include "outside/CrashReporter.h"
#include "outside/SocialSignIn.h"
#include "presentation/input/GameStateService.h"

// Debug page for the save and the device's preferences.
class DeviceDebugs : public BaseDebugOptions {
public:
    DeviceDebugs();

private:
    Task<> LoadSaveData();
    // Unpauses the game first: clearing waits for some game time to pass.
    template <Task<> (PlayerDataService::*clear)()>
    Task<> ClearAndQuit() {
        Game::current().timeScale = 1;
        return (*_playerDataService.*clear)();
    }
    static void Copy(std::string text, std::string_view notice) {
        publish(CopyToClipboard{std::move(text)});
        logError("{}", notice);  // logged as an error, so that the notice stands out
    }

    std::string _currentGameState, _saveDataJson;
    Inject<PlayerDataService> _playerDataService;
    Inject<TollmarkPlayfabService> _playfabService;
    Inject<GameStateService> _gameStateService;
    Inject<DebugService> _debugService;
    Inject<KeptLog> _keptLog;
    Inject<ISocialSignIn> _signIn;
    Inject<ICrashReporter> _crashReporter;
};
DEBUG_PAGE(DeviceDebugs, Application)

DeviceDebugs::DeviceDebugs() {
    on([this](const GameStateUpdatedEvent&) { _currentGameState = enumName(_gameStateService->CurrentGameState()); });

    category("Device Options");
    value("CurrentGameState", [this] { return _currentGameState; });
    value("GameCenterAuthenticated", [this] { return _signIn->Account(LoginKinds::GooglePlay) != nullptr; });
    field("SaveDataJson", _saveDataJson);
    button("LoadSaveData", &DeviceDebugs::LoadSaveData).drastic();
    button("ClearAllSaveDataAndQuit", [this] {
        _debugService->RemoveAll();
        return ClearAndQuit<&PlayerDataService::ClearData>();
    }).drastic();
    button("CopySaveDataToClipboard",
           [this] { Copy(toJson(*_playerDataService->GetSaveData()).write(), "Save data copied to clipboard!"); });
    button("TriggerSave", [] { publish(SaveGameEvent()); });
    button("ClearOnlyLocalSaveDataAndQuit", &DeviceDebugs::ClearAndQuit<&PlayerDataService::LocalClearData>).drastic();
    button("ClearOnlyPlayfabSaveDataAndQuit", &DeviceDebugs::ClearAndQuit<&PlayerDataService::CloudClearData>)
        .drastic();
    button("ClearPlayerPrefs", [this] { _debugService->RemoveAll(); }).drastic();
    button("ForceUpdateRemoteConfigNextOpen", [this] {
        _debugService->SetHas(RemoteConfigService::ForceUpdateKey, true);
        publish(QuitProgram());
    }).drastic();
    button("ForceUnlinkAndroidIDFromPlayfab", [] {
        return ServerService::ServerInterpreter().UnlinkAccount(LoginKinds::Android);
    }).drastic();
    button("ForceUnlockCustomIDFromPlayfab", [] {
        return ServerService::ServerInterpreter().UnlinkAccount(LoginKinds::CustomID);
    }).drastic();
    button("TriggerFakeFirebaseNonFatalError", [this] {
        _crashReporter->LogException("THIS IS A FAKE TEST ERROR");
    }).drastic();
    button("CopyAllLogsToClipboard", [this] { Copy(_keptLog->AllAsText(), "Logs copied to clipboard!"); });
    button("ResetPlayFabVersionControl", [this] { _playfabService->ResetDeviceVersion(); });
    button("SetSurveyUnanswered", [this] {
        _playerDataService->MainSection<AnalyticsSaveDataStruct>()->SurveyTracking.CompletedSurveyID.clear();
        publish(SurveyCompletedEvent());
    });
    field("AllowEventsOnDebugProdBuilds", *DebugPassword::TempDisableDebugCheck);
    field(
        "BlockGameFromSaving", [this] { return _playerDataService->BlockSaving(); },
        [this](bool blocks) { _playerDataService->SetBlockSaving(blocks); });
}

Task<> DeviceDebugs::LoadSaveData() {
    Json tree;
    SaveData save;
    std::string problem;
    if (Json::parse(_saveDataJson, tree, problem) && !fromJson(save, tree, {"SaveDataJson", false}))
        problem = "a part of it cannot be read";
    if (problem.empty() && !save.PlayerAccountData) problem = "it has no account";
    if (!problem.empty()) co_return logError("could not load save game because: {}", problem);

    // Make the loaded save count as newer than the current one, which the next start would otherwise prefer.
    SaveVersion& version = *save.PlayerAccountData->SaveVersion;
    version = *_playerDataService->Section<SaveVersion>();
    version.CountDeed();
    co_await _playerDataService->ReplaceSaveAndQuit(std::move(save));
}

// Debug page for the logins that are linked to the player's account.
class AccountLinkingDebugs : public BaseDebugOptions {
public:
    AccountLinkingDebugs() {
        category("Account Linking Options");
        field("EnableGooglePlayServiceDebugLogs", _signIn->DebugLogEnabled);
        button("ForceUnlinkAndroidIDFromPlayfab", [] {
            return ServerService::ServerInterpreter().UnlinkAccount(LoginKinds::Android);
        }).drastic();
        button("ForceShowAccountLinkingConflictPopup", [] { publish(UIAccountAlreadyHasLinkEvent()); });
    }

private:
    Inject<ISocialSignIn> _signIn;
};
DEBUG_PAGE(AccountLinkingDebugs, Application)
