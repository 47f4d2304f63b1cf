#include "app/start/GameController.h"

#include <malloc.h>

#include <utility>

#include "abilities/api/AbilitiesPanelIds.h"
#include "account/api/AccountMessages.h"
#include "account/api/AccountPanelIds.h"
#include "analytics/api/AccountLinkEvent.h"
#include "analytics/api/FireBaseEvents.h"
#include "analytics/api/PerformanceMessages.h"
#include "analytics/launch/TollmarkLaunchAllExternalTools.h"
#include "app/api/AppPanelIds.h"
#include "app/api/GameModeMessages.h"
#include "app/level/MiningGameService.h"
#include "app/minigame/MiniGameService.h"
#include "app/start/SplashScreen.h"
#include "backend/api/BackendLostEvent.h"
#include "backend/client/ServerService.h"
#include "backend/cohorting/CohortingService.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "backend/remoteconfig/RemoteConfigService.h"
#include "core/application/ApplicationService.h"
#include "core/application/LoadingTimeTracking.h"
#include "core/application/ServiceUtilities.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/time/TimeService.h"
#include "core/util/NetworkCheck.h"
#include "debug/DebugInitializer.h"
#include "engine/base/log.h"
#include "engine/base/scoped_flag.h"
#include "engine/storage/preferences.h"
#include "events/api/EventsPanelIds.h"
#include "events/api/LTESettings.h"
#include "events/lte/GlobalLTESettings.h"
#include "events/lte/LTEEnding.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelPanelIds.h"
#include "minigames/GlobalRewardedMiniGameSettings.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/assets/AddressableGroupDownloader.h"
#include "presentation/audio/AudioService.h"
#include "presentation/audio/CampaignAudioSettings.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "rewards/api/RewardsPanelIds.h"
#include "shop/purchases/IAPService.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/api/SystemPopupMessages.h"
#include "ui/api/UiPanelIds.h"

using namespace TollmarkPanelIds;

// Panels that are preloaded at startup, so that they open without delay.
static constexpr PanelID startPanels[] = {POPUP_MULTIREWARDS, POPUP_ABILITY_ACTIVATION, FTUE_DIALOGUE,
                                          FTUE_DARKENATOR,    POPUP_RETURN_TO_GAME,     POPUP_OFFLINE_EARNINGS,
                                          POPUP_GIFTING,      POPUP_LTE_REWARDS,        HUD};

// Timeouts for reaching the backend, in seconds: for the first attempt, and for each retry. After a timeout, the game
// continues offline or, if there is no local save, asks the player to try again.
static constexpr double firstPatience = 10, laterPatience = 6;

static void NextStep(std::string_view label) {
    LoadingTimeTracking::AddLoadingTime(label);
    ++*SplashScreen::CurrentLoadingStep;
}

static void GiveUp(std::string_view reason) {
    logError("{}", reason);
    publish(UIShowErrorPopupEvent());
}

// Runs the startup sequence. If it fails, the splash screen stays, with an error popup over it.
Task<> GameController::StartAsync() {
    _touchBlock = InputService::GetInputBlockerHolder();
    LoadingTimeTracking::AddLoadingTime("GameControllerStart");
    SplashScreen::CurrentLoadingStep = 0;
    if (!co_await _networkCheck->CheckNetworkReachable(true)) co_return;
    on(&GameController::GoOnWithoutBackend);
    Task<> audio = StartAudio();

    NextStep("LoadLocalSaveFile");
    co_await LoadSave();
    NextStep("Enable Camera");
    run(EnableCamera());
    NextStep("PreLoad UI Panels");
    for (PanelID panel : startPanels) _panelService->LoadPanel(panel);
    NextStep("Initialising Facebook");
    NextStep("Waiting for Playfab to connect");
    const bool hasBackend = co_await ReachBackend();
    LoadingTimeTracking::AddLoadingTime(hasBackend ? "Playfab connected" : "Playing without Playfab");
    FireBaseEvents::LogBreadCrumb(hasBackend ? "Custom: PlayfabConnected" : "Custom: PlayfabOutOfReach");
    NextStep("Download Server Time");
    const bool hasTime = hasBackend && co_await within(firstPatience, _tollmarkPlayfabService->DownloadServerTime());
    if (hasBackend && !hasTime && !_playerDataService->DoWithoutCloud() &&
        !co_await _tollmarkPlayfabService->DownloadServerTime())
        co_return GiveUp("Failed to download time!");
    LoadingTimeTracking::AddLoadingTime("Server Time Downloaded");
    run(_timeService->FollowServer());
    LoadingTimeTracking::AddLoadingTime("Start Time Ticking");
    NextStep("_iapService");
    co_await _iapService->WaitForInitialized();
    NextStep("SetNewOrGetSaveDataIfNull");
    if (!co_await _playerDataService->SetNewOrGetSaveDataIfNull())
        co_return GiveUp("Creating or loading save file failed comepltely");
    run(TakeDeliveries());
    NextStep("LoadRemoteConfigData");
    co_await _launcher->WaitForFirebase();
    const double forcedVersion = _tollmarkPlayfabService->RemoteUpdateSettings.RemoteConfigForceVersion;
    if (!co_await _remoteConfigService->LoadRemoteConfigData(&*_playerDataService, forcedVersion))
        co_return GiveUp("Could Not Fetch Firebase Changes");

    run(_debugInitializer->Start());
    ++*SplashScreen::CurrentLoadingStep;
    co_await until([this] { return _groupDownloader->AllLoaded(); });
    _cohortingService->SetCohortSaveData(_tollmarkPlayfabService->BackfillCohortingData);
    _tollmarkPlayfabService->NoteBackFillApplied();
    publish(PausePerformanceTrackingEvent());
    CheckForPlayerAccountLinking();
    on(&GameController::LoadMiningGame);
    on(&GameController::LoadMiniGame);
    NextStep("Start Audio");
    co_await audio;
    NextStep("StartMiningGame");
    ReEnterRunningEvent();
    StartMode({});
}

// Loads the save. If it exists but cannot be opened, the startup stops here, because a new game would overwrite it.
Task<> GameController::LoadSave() {
    while (true) {
        try {
            co_return co_await _playerDataService->LoadLocalSaveFile();
        } catch (const std::exception& error) {
            logException(error);
        }
        co_await AskToTryAgain("TryAgain_Save", [](const GameController&) { return false; });
    }
}

// Waits for the login, which fetches the operators' gifts and data. Then discards those that this save has already
// received.
Task<> GameController::TakeDeliveries() {
    co_await _tollmarkPlayfabService->WaitForInitialized();
    _tollmarkPlayfabService->DropWhatTheSaveHasHad(*_playerDataService);
}

// Waits for the backend. Returns false if the game continues offline with the local save.
Task<bool> GameController::ReachBackend() {
    double patience = firstPatience;
    while (!co_await within(patience, _tollmarkPlayfabService->WaitForInitialized())) {
        // an outdated build must be updated, and may not continue offline
        if (_panelService->PanelIsActive(POPUP_FORCE_UPDATE)) continue;
        if (_playerDataService->DoWithoutCloud()) co_return false;
        co_await AskToTryAgain("TryAgain_Backend",
                               [](const GameController& self) { return self._tollmarkPlayfabService->IsInitialized; });
        patience = laterPatience;
    }
    co_return true;
}

// Continues offline when the login expires during play and cannot be renewed.
void GameController::GoOnWithoutBackend(const BackendLostEvent&) {
    FireBaseEvents::LogBreadCrumb("Custom: PlayfabLost");
    _playerDataService->DoWithoutCloud();
    run(TakeDeliveries());
}

// Shows why the startup is stuck, until the player chooses to try again or the problem has resolved itself.
Task<> GameController::AskToTryAgain(const char* reason, bool (*isSolved)(const GameController& self)) {
    publish(UIShowTryAgainPopupEvent{reason});
    co_await until([&] { return isSolved(*this) || !_panelService->PanelIsActive(POPUP_TRY_AGAIN); });
    _panelService->Hide(POPUP_TRY_AGAIN);
}

Task<> GameController::StartAudio() {
    std::vector<AudioBankGroup> banks;
    if (const auto* campaign = _configService->GetDynamicConfig<CampaignAudioSettings>(ConfigService::DEFAULT_ID))
        banks.push_back({campaign->AddressableGroup, campaign->AddressableLabel, campaign->RequiresDownload});
    return _audioService->ManualStart(std::move(banks));
}

Task<> GameController::EnableCamera() {
    co_await seconds(0.1);
    _cameraController->object().setActive(true);
}

void GameController::CheckForPlayerAccountLinking() {
    // offline; the link is reported at the next start with a connection
    if (!_tollmarkPlayfabService->IsInitialized) return;
    const std::string source = _preferences->getText(LinkSourceKey), time = _preferences->getText(LinkTimeKey);
    if (source.empty() || time.empty()) return;
    publish(
        AccountLinkEvent{.AccountLinkStatus = "LINKED",
                         .AccountLinkParameters = {
                             .linkageSourceId = source,
                             .linkageDestinationId = _playerDataService->GetPlayerId(),
                             .linkageTimestamp = time,
                             .sourceID = ServerService::ServerInterpreter().Account(LoginKinds::GooglePlay).UserId()}});
    _preferences->remove(LinkSourceKey);
    _preferences->remove(LinkTimeKey);
}

// Returns the player to the event that they were in when they left the game, if it is still running.
void GameController::ReEnterRunningEvent() {
    if (!_configService->GetGlobalConfig<GlobalLTESettings>().AllowAutoReEnteringLTEs) return;
    const Saved<ActiveLTEData> event = _playerDataService->Section<ActiveLTEData>();
    const DateTime now = _timeService->Now();
    if (!event || now >= event->EndDate || !_playerDataService->Section<AccountData>()->WasLastInLTE) return;
    if (!_configService->GetDynamicConfig<LTESettings>(event->LTEID)) return;  // this build does not know the event
    event->LastEnteredDateTime = now;
    _activeCampaign->SetNextId(event->LTEID);
}

Task<> GameController::LoadMiningGame(const LoadMiningGameEvent&) { return SwitchMode({}); }

Task<> GameController::LoadMiniGame(const LoadMiniGameEvent& message) {
    MiniGameSourceData miniGame = message.miniGameSourceData;
    const auto& settings = _configService->GetGlobalConfig<GlobalRewardedMiniGameSettings>();
    if (settings.UseRevUvoduzu && !message.IgnoreMinigameConversion)
        miniGame.BaseMiniGameSettings = settings.GetRevUvoduzuVariant(miniGame.BaseMiniGameSettings);
    return SwitchMode(std::move(miniGame));
}

// Switches between levels and mini-games. A request during a switch waits until the switch is finished.
Task<> GameController::SwitchMode(std::optional<MiniGameSourceData> miniGame) {
    co_await until([this] { return !_isSwitching; });
    const ScopedFlag switching(_isSwitching);
    co_await DestroyCurrentScope();
    co_await seconds(1);
    StartMode(miniGame);
}

Task<> GameController::DestroyCurrentScope() {
    FireBaseEvents::LogBreadCrumb("Custom: Destroying_Current_Level");
    _timeService->StopTickOnUpdate();
    ApplicationService::BlockApplicationChanges = true;
    _touchBlock = InputService::GetInputBlockerHolder();
    publish(ActiveScopeDisposedEvent());
    _panelService->Show(SPLASH_SCREEN);
    publish(PausePerformanceTrackingEvent());
    co_await seconds(0.2);
    _panelService->HideAllExcept({SPLASH_SCREEN, POPUP_FORCE_ReOpen, POPUP_FORCE_UPDATE});
    _activeGameScope.reset();
    _timeService->StopTickOnUpdate();  // a level that was still starting may have restarted the clock
    co_await nextFrame();
    AddressableFactory::ClearPools();
    co_await nextFrame();
    malloc_trim(0);  // returns unused memory to the operating system
    InputService::ClearCurrentInteractingTouchable();
    co_await seconds(0.2);
}

// Starts the mini-game or, if there is none, the level. Releases all blocks on touches and buttons; a level blocks them
// itself until it is playable.
void GameController::StartMode(const std::optional<MiniGameSourceData>& miniGame) {
    InputService::EndAllBlocks();
    _activeGameScope = std::make_unique<Scope>(miniGame ? "MiniGame" : "Level", &*_scope);
    ServiceUtilities::SetupScopedProvider(*_activeGameScope);
    if (miniGame) {
        MiniGameService::BuildScope(*_activeGameScope, *miniGame);
    } else {
        _eventEnding->ChooseCampaign();
        _activeCampaign->ActivateNext();
        MiningGameService::BuildScope(*_activeGameScope);
    }
    _activeGameScope->build();
}
