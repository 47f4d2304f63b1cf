#include "app/level/MiningGameService.h"

#include "analytics/api/FireBaseEvents.h"
#include "analytics/api/PerformanceMessages.h"
#include "analytics/api/SDKLauncher.h"
#include "analytics/api/StageAnalyticEvent.h"
#include "app/api/AppPanelIds.h"
#include "app/level/LevelSimulatorAdapter.h"
#include "app/level/OfflineProgressService.h"
#include "app/links/DeepLinkService.h"
#include "core/application/ApplicationService.h"
#include "core/application/LoadingTimeTracking.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/PlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/time/GameStateMessages.h"
#include "core/time/TimeService.h"
#include "core/util/NetworkCheck.h"
#include "events/lte/LTEEnding.h"
#include "hud/api/HudPanelIds.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/grid/LevelGridState.h"
#include "level/layout/LevelLayout.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/api/FadeMessages.h"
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
    LivingObject::end();
}

Task<> MiningGameService::StartLevel() {
    std::optional<TempBlockInput> inputBlock(std::in_place);  // released on every exit path
    FireBaseEvents::LogBreadCrumb("Custom: Enter_MiningGame");
    if (!co_await _networkCheck->CheckNetworkReachable(true)) co_return;
    LoadingTimeTracking::AddLoadingTime("StartLevel");
    ApplicationService::BlockApplicationChanges = true;
    co_await _setup->LoadContent();
    const LevelSetup::Entry entry = _setup->BuildLevel();
    BeginPlay(entry);
    if (_eventEnding->LeaveEndedQuarry()) co_return;
    co_await ShowLevel(entry);

    LoadingTimeTracking::AddLoadingTime("TriggerTimeSkipEvent");
    co_await _offlineProgress->Settle(entry.isFirst);
    _timeService->StartTickOnUpdate();
    _simulatorAdapter->OnClockStarted();
    publish(CheckFTUEEvent());
    ApplicationService::BlockApplicationChanges = false;
    publish(ResumePerformanceTrackingEvent());
    LoadingTimeTracking::AddLoadingTime("Entered Game");
    if (!std::exchange(*FirstTimeLoaded, true)) ReportFirstStart();
    FireBaseEvents::LogBreadCrumb("Custom: Level_Entered");
    inputBlock.reset();
    publish(DeepLinkCheckEvent());  // opens the launch link, if there is one, and starts listening for others
    publish(SaveGameEvent{.EndOfFrame = true});
}

// Called once everything in the level is in place, while the splash screen still covers it.
void MiningGameService::BeginPlay(const LevelSetup::Entry& entry) {
    _cameraController->object().setActive(true);
    publish(SetCameraMaxScrollDistEvent{
        .FurthestWorldObjectPosZ = entry.level.BonusScrollDistance + float(_levelGridState->FurthestOccupiedZ()),
        .BasePositionZ = _levelGridState->CurrentBasePositionZ()});
    _playerDataService->ResetSaveDataLock();
    _playerDataService->Section<AccountData>()->WasLastInLTE = _activeCampaign->IsEvent();
    publish(SaveGameEvent{.ForceSave = true, .EndOfFrame = true, .HasPlayed = entry.isFirst, .Source = "StartLevel"});
    LoadingTimeTracking::AddLoadingTime("LevelStartedEvent");
    publish(LevelStartedEvent{.levelId = entry.level.Id(), .FirstTime = entry.isFirst});
    if (_activeCampaign->IsEvent()) publish(StageAnalyticEvent{StageAnalyticEvent::ENTERED_INPROGRESS});
    publish(StageAnalyticEvent{entry.isFirst ? StageAnalyticEvent::Started : StageAnalyticEvent::InProgress});
}

Task<> MiningGameService::ShowLevel(LevelSetup::Entry entry) {
    co_await seconds(0.05);
    FireBaseEvents::LogBreadCrumb("Custom: Level_Loaded");
    const bool isInEvent = _activeCampaign->IsEvent();
    publish(LevelLoadedEvent{.LevelId = entry.level.Id(),
                             .AreaId = isInEvent ? _playerDataService->Section<ActiveLTEData>()->LTEID : "",
                             .IsLTE = isInEvent});
    _panelService->Show(TollmarkPanelIds::HUD);
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::MainGameplay});
    _cameraController->ActivateCamera(true);
    // A completed level ends with a fade to white, so the next one fades in from white, even if the game was closed in
    // between.
    const bool arrives = entry.isFirst && (*FirstTimeLoaded || entry.followsAnother);
    if (arrives) publish(FadeScreenInEvent{.Duration = 0.25f, .Color = {1, 1, 1, 1}});
    co_await seconds(0.25);
    _panelService->Hide(TollmarkPanelIds::SPLASH_SCREEN);
    if (!arrives) co_return;
    // The delay lets the splash screen disappear first.
    publish(FadeScreenOutEvent{.Delay = 0.2f, .Duration = 0.6f, .Color = {1, 1, 1, 1}});
    publish(ArrivedInNextLevelEvent());
}

void MiningGameService::ReportFirstStart() {
    LoadingTimeTracking::PrintLoadingTimes();
    LoadingTimeTracking::AllowLoadingTracking = false;
    run(_sdkLauncher->InitialiseSDK("Game Started", "n/a", Nothing()));
}
