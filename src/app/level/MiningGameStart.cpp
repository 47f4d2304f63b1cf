#include "analytics/api/FireBaseEvents.h"
#include "analytics/api/PerformanceMessages.h"
#include "analytics/api/SDKLauncher.h"
#include "analytics/api/StageAnalyticEvent.h"
#include "app/api/AppPanelIds.h"
#include "app/level/LevelSimulation.h"
#include "app/level/LevelStartRewards.h"
#include "app/level/MiningGameService.h"
#include "app/links/DeepLinkService.h"
#include "backend/cohorting/CohortingService.h"
#include "core/application/ApplicationService.h"
#include "core/application/LoadingTimeTracking.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/PlayerDataService.h"
#include "core/save/PlayerLevels.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/AnalyticsSaveData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/RaceSaveData.h"
#include "core/time/GameStateMessages.h"
#include "core/time/TimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/NetworkCheck.h"
#include "events/lte/LTEEnding.h"
#include "events/lte/LTEReminderBadgeService.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IncomeGeneratorFactory.h"
#include "level/grid/LevelGridState.h"
#include "level/layout/LevelBuilder.h"
#include "level/layout/LevelLayout.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/api/FadeMessages.h"
#include "presentation/assets/AddressableGroups.h"
#include "presentation/audio/AudioService.h"
#include "presentation/audio/CampaignAudioSettings.h"
#include "presentation/camera/CameraController.h"
#include "presentation/input/InputService.h"
#include "presentation/visuals/LevelThemeVisuals.h"
#include "tutorial/api/FTUEMessages.h"
#include "ui/TollmarkUIPanelService.h"

MiningGameService::MiningGameService() : _cameraController(&*Inject<CameraController>()) {}

void MiningGameService::end() {
    if (!ended()) {
        publish(CurrentLevelDestroyedEvent());
        if (_cameraController) _cameraController->object().setActive(false);
    }
    Living::end();
}

CampaignData& MiningGameService::Campaign() { return *_playerDataService->Section<CampaignData>(); }

Task<> MiningGameService::StartLevel() {
    std::optional<TempBlockInput> inputBlock(std::in_place);  // released on every way out of here
    FireBaseEvents::LogBreadCrumb("Custom: Enter_MiningGame");
    if (!co_await _networkCheck->CheckNetworkReachable(true)) co_return;
    LoadingTimeTracking::AddLoadingTime("StartLevel");
    ApplicationService::BlockApplicationChanges = true;
    co_await LoadContent();
    const Entry entry = BuildLevel();
    BeginPlay(entry);
    if (_eventEnding->LeaveEndedQuarry()) co_return;
    co_await ShowLevel(entry);

    LoadingTimeTracking::AddLoadingTime("TriggerTimeSkipEvent");
    const bool hasCaughtUp = co_await SettleTimeAway();
    _timeService->StartTickOnUpdate();
    _simulation->OnClockStarted();

    const bool isInEvent = _activeCampaign->IsEvent();
    if (!isInEvent) co_await _startRewards->ShowWhatWaits();
    if (!_playerLevels->IsEventOver()) co_await _startRewards->ShowWebOrder();
    const bool showsEarnings = !_playerLevels->IsEventOver() &&
                               _systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::OfflineEarnings);
    if (!hasCaughtUp && !entry.isFirst && showsEarnings) publish(UIShowOfflineEarningsPopupEvent());
    if (!isInEvent) _startRewards->ShowGift();
    publish(CheckFTUEEvent());
    ApplicationService::BlockApplicationChanges = false;
    publish(ResumePerformanceTrackingEvent());
    if (!entry.isFirst) _lteReminderBadgeService->CheckLTESpecialHasStartedPopup();
    LoadingTimeTracking::AddLoadingTime("Entered Game");
    if (!std::exchange(*FirstTimeLoaded, true)) ReportFirstStart();
    _startRewards->GrantMissingMiniGameRewards();
    FireBaseEvents::LogBreadCrumb("Custom: Level_Entered");
    inputBlock.reset();
    publish(DeepLinkCheckEvent());  // a link presses a button, which must be free
    run(_startRewards->LetAbilitiesBegin());
    publish(SaveGameEvent{.EndOfFrame = true});
}

MiningGameService::Entry MiningGameService::BuildLevel() {
    const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>();
    const bool followsAnother = Campaign().CurrentLevelState->LevelCompleted;
    LevelLayout& layout = ChooseLevel(levels);
    const int levelIndex = levels.GetLevelIndexForId(layout.Id());
    const bool isFirst = _playerLevels->SetLevelId(layout.Id(), levelIndex);
    FireBaseEvents::LogBreadCrumb("Custom: Enter_Town_" + layout.Id());
    _cohortingService->UpdatePlayerCohort();
    LoadingTimeTracking::AddLoadingTime("BuildLevel");
    _levelBuilder->BuildLevel(layout, *levels.VisualLayout);
    LoadingTimeTracking::AddLoadingTime("LoadLevelData");
    if (isFirst) Campaign().CurrentLevelState->CoOpRaceSaveData = Saved<CoOpRaceSaveData>(new CoOpRaceSaveData);
    _playerDataService->LoadLevelData();
    if (isFirst) EnterForTheFirstTime(layout);
    return {layout, isFirst, followsAnother};
}

// All is in place, though nobody sees it yet.
void MiningGameService::BeginPlay(const Entry& entry) {
    _cameraController->object().setActive(true);
    publish(SetCameraMaxScrollDistEvent{
        .FurthestWorldObjectPosZ = entry.level.BonusScrollDistance + float(_levelGridState->FurthestOccupiedZ()),
        .BasePositionZ = _levelGridState->CurrentBasePositionZ()});
    _playerDataService->ResetSaveDataLock();
    _playerDataService->Section<AccountData>()->WasLastInLTE = _activeCampaign->IsEvent();
    publish(SaveGameEvent{.ForceSave = true, .EndOfFrame = true, .Source = "StartLevel"});
    LoadingTimeTracking::AddLoadingTime("LevelStartedEvent");
    publish(LevelStartedEvent{.levelId = entry.level.Id(), .FirstTime = entry.isFirst});
    if (_activeCampaign->IsEvent()) publish(StageAnalyticEvent{StageAnalyticEvent::ENTERED_INPROGRESS});
    publish(StageAnalyticEvent{entry.isFirst ? StageAnalyticEvent::Started : StageAnalyticEvent::InProgress});
}

Task<> MiningGameService::ShowLevel(Entry entry) {
    co_await seconds(0.05);
    FireBaseEvents::LogBreadCrumb("Custom: Level_Loaded");
    const bool isInEvent = _activeCampaign->IsEvent();
    publish(LevelLoadedEvent{.LevelId = entry.level.Id(),
                             .AreaId = isInEvent ? _playerDataService->Section<ActiveLTEData>()->LTEID : "",
                             .IsLTE = isInEvent});
    _panelService->Show(TollmarkPanelIds::HUD);
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::MainGameplay});
    _cameraController->ActivateCamera(true);
    // Out of the white in which the level before has ended, even if the program was closed since then.
    const bool arrives = entry.isFirst && (*FirstTimeLoaded || entry.followsAnother);
    if (arrives) publish(FadeScreenInEvent{.Duration = 0.25f, .Color = {1, 1, 1, 1}});
    co_await seconds(0.25);
    _panelService->Hide(TollmarkPanelIds::SPLASH_SCREEN);
    if (!arrives) co_return;
    publish(FadeScreenOutEvent{.Delay = 0.2f, .Duration = 0.6f, .Color = {1, 1, 1, 1}});  // once the splash has gone
    publish(ArrivedInNextLevelEvent());
}

// An event brings its own sounds, and each campaign its own group of content.
Task<> MiningGameService::LoadContent() {
    const std::string campaign = _activeCampaign->Id();
    if (_activeCampaign->IsEvent()) {
        if (const auto* audio = _configService->GetDynamicConfig<CampaignAudioSettings>(campaign))
            co_await _audioService->ManualStart(audio->AddressableGroup, audio->AddressableLabel,
                                                audio->RequiresDownload);
    }
    run(_addressableGroups->DownloadAddressableGroup(campaign));
    LoadingTimeTracking::AddLoadingTime("Download content");
    co_await until([&] { return _addressableGroups->HasAddressableGroupLoaded(campaign); });
    LoadingTimeTracking::AddLoadingTime("Content downloaded");
    _configService->PreLoadDynamicConfigs();
}

// The next one when the saved one is completed. After the last one comes the last again.
LevelLayout& MiningGameService::ChooseLevel(const LevelLayoutSet& levels) {
    CampaignData& campaign = Campaign();
    std::string& saved = campaign.CurrentMainLevelId;
    LevelLayout& level = levels.GetSavedLevel(saved);
    const bool isTheSavedOne = !saved.empty() && (level.Id() == saved || level.ReplacementLevelID == saved);
    if (!isTheSavedOne) {                                                         // begun anew
        if (!saved.empty()) _playerDataService->KeepCopyOfSave("unknown-level");  // for the build that knows it
        return level;
    }
    saved = level.Id();
    return campaign.CurrentLevelState->LevelCompleted ? levels.GetSavedLevel(levels.GetNextLevelId(saved)) : level;
}

void MiningGameService::EnterForTheFirstTime(const LevelLayout& layout) {
    _playerDataService->Section<AnalyticsSaveDataStruct>()->AnalyticsTrackForStage = {};
    CampaignData& campaign = Campaign();
    campaign.LastSavedTime = _timeService->Now();
    _startRewards->WelcomeToNewLevel(layout.StartingBonusSecondsOfGold);
}

void MiningGameService::ReportFirstStart() {
    LoadingTimeTracking::PrintLoadingTimes();
    LoadingTimeTracking::AllowLoadingTracking = false;
    run(_sdkLauncher->InitialiseSDK("Game Started", "n/a", Nothing()));
}
