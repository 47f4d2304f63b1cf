#include "app/level/LevelCompletion.h"

#include "analytics/api/FireBaseEvents.h"
#include "analytics/api/StageAnalyticEvent.h"
#include "analytics/partners/AdjustEvents.h"
#include "app/api/GameModeMessages.h"
#include "app/level/LevelSimulatorAdapter.h"
#include "core/application/ApplicationService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/data/DebugPassword.h"
#include "core/time/TimeService.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/MiningGameMessages.h"
#include "level/layout/LevelLayout.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/api/FadeMessages.h"
#include "presentation/effects/SceneMarkers.h"
#include "rewards/chests/UnseenRewards.h"

LevelCompletion::LevelCompletion() {
    on([this](const LevelStartedEvent&) { _isPlaying = true; });
    on(&LevelCompletion::OnGateOpened);
    on([this](const ActivationFromUiEvent& activation) {  // may arrive after GateOpenedEvent
        if (activation.ObjectType != ActivationObjectTypes::Gate) return;
        _wonAtLastGate = activation.Won;
        _unseenRewards->Remember(_wonAtLastGate, false);  // in case the game is closed during the celebration
    });
}

// GateOpenedEvent is also sent for gates that are already open in the save. That happens before the level starts, so
// they do not end the level.
void LevelCompletion::OnGateOpened(const GateOpenedEvent& gate) {
    if (_isPlaying && gate.IsFinalGate && _simulatorAdapter->OnLastGateOpened()) Celebrate();
}

void LevelCompletion::Celebrate() {
    _isPlaying = false;
    publish(StageAnalyticEvent{StageAnalyticEvent::Completed});
    ReportStage();
    ApplicationService::BlockApplicationChanges = true;
    _timeService->StopTickOnUpdate();
    for (auto* toggle : findAll<BackgroundCelebrationToggle>()) toggle->object().setActive(false);
    publish(SimulatedLevelComplete{.success = true});
    publish(PlayEndLevelCelebrationEvent{callback(&LevelCompletion::CompleteLevel)});
}

// Reports a completed main campaign stage to analytics, unless the player is a tester.
void LevelCompletion::ReportStage() {
    if (_playerDataService->Section<DebugPassword>()->DebugEnabled(false) || _activeCampaign->IsEvent()) return;
    const int stage = _campaignProgress->CurrentLevelIndex() + 1;
    _fireBaseEvents->FireFirebaseEvent(format("MainCampaignStageCompleteStage{}", stage));
    _adjustEvents->AdjustStageCompletedEvent(stage);
}

// Starts the mini-game that follows the level. The mini-game marks the level as completed once its rewards are in the
// save. If the game is closed before that, the player has to open the last gate again.
void LevelCompletion::CompleteLevel() {
    publish(FadeScreenOutEvent{.Delay = 0.2f, .Duration = 0.2f, .Color = {1, 1, 1, 1}});
    const LevelLayout& layout =
        _configService->NeedDynamicConfig<LevelLayoutSet>().GetSavedLevel(_campaignProgress->CurrentMainLevelId());
    const char* map = _activeCampaign->IsEvent() ? "LTE_{}" : "MainGame_{}";
    publish(LoadMiniGameEvent{{.MiniGameSource = "endLevel",
                               .MiniGameSourceMap = format(map, _campaignProgress->CurrentMainLevelIndex() + 1),
                               .BaseMiniGameSettings = layout.MiniGameSettings,
                               .WonAtLastGate = _wonAtLastGate,
                               .EndsLevel = true}});
}
