#include "level/MiningGameService.h"

#include "analytics/PerformanceMessages.h"
#include "collections/SystemUnlockingService.h"
#include "core/application/ApplicationService.h"
#include "core/application/LoadingTimeTracking.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/shared/NetworkCheck.h"
#include "core/startup/deeplinks/DeepLinkService.h"
#include "core/time/GameStateMessages.h"
#include "core/time/TimeService.h"
#include "level/StillQuarry.h"
#include "outside/CrashReport.h"
#include "presentation/camera/CameraController.h"
#include "presentation/camera/CameraMessages.h"
#include "presentation/input/InputService.h"
#include "ui/TollmarkPanelIds.h"
#include "ui/TollmarkUIPanelService.h"

void MiningGameService::BuildScope(Scope& scope) {
    scope.eager<SystemUnlockingService>();
    scope.eager<MiningGameService>();
}

Task<> MiningGameService::StartLevel() {
    _crashReport->LogBreadCrumb("Custom: Enter_MiningGame");
    if (!co_await _networkCheck->CheckNetworkReachable(true)) co_return;
    LoadingTimeTracking::AddLoadingTime("StartLevel");
    ApplicationService::BlockApplicationChanges = true;
    // Whoever held input back before this level does so no longer.
    *InputService::BlockTouchInputs = 0;
    *InputService::BlockButtonInputs = 0;
    const TempBlockInput block;

    LoadingTimeTracking::AddLoadingTime("BuildLevel");
    (new SceneObject(*_scope, "Quarry"))->add<StillQuarry>();
    LoadingTimeTracking::AddLoadingTime("LoadLevelData");
    _playerDataService->LoadLevelData();
    _cameraController->object().setActive(true);
    publish(SetCameraMaxScrollDistEvent{.FurthestWorldObjectPosZ = StillQuarry::FurthestRow});
    _playerDataService->ResetSaveDataLock();
    publish(SaveGameEvent{.ForceSave = true, .EndOfFrame = true, .Source = "StartLevel"});

    co_await seconds(0.05);
    _panelService->Show(TollmarkPanelIds::HUD);
    publish(UpdateGameStateEvent{.GameState = GameStateTypes::MainGameplay});
    _cameraController->ActivateCamera(true);
    co_await seconds(0.25);
    _panelService->Hide(TollmarkPanelIds::SPLASH_SCREEN);
    _timeService->StartTickOnUpdate();
    ApplicationService::BlockApplicationChanges = false;
    publish(ResumePerformanceTrackingEvent());
    LoadingTimeTracking::AddLoadingTime("Entered Game");
    if (LoadingTimeTracking::AllowLoadingTracking) LoadingTimeTracking::PrintLoadingTimes();
    LoadingTimeTracking::AllowLoadingTracking = false;
    publish(DeepLinkCheckEvent());
    _crashReport->LogBreadCrumb("Custom: Level_Entered");
}
