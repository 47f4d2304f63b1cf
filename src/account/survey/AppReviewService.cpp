#include "account/survey/AppReviewService.h"

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/PlayerLevels.h"
#include "core/time/ITimeService.h"
#include "engine/base/log.h"
#include "engine/storage/preferences.h"
#include "level/api/MiningGameMessages.h"
#include "presentation/input/GameStateService.h"
#include "presentation/input/SalesTurn.h"
#include "ui/panels/UIPanelService.h"

AppReviewService::AppReviewService() {
    on(&AppReviewService::OnLevelStarted);
    _timeService->AddBatchTick(callback(&AppReviewService::CheckToPromptAppReview));
}

bool AppReviewService::PlayerHasReviewedApp() const { return _preferences->getInt(ReviewedKey) > 0; }

int AppReviewService::NextLevelThatAsks(int levelIndex) {
    return (std::max(levelIndex + 1, MIN_LEVEL_INDEX) / LEVEL_INTERVAL + 1) * LEVEL_INTERVAL;
}

void AppReviewService::OnLevelStarted(const LevelStartedEvent& level) {
    if (!level.FirstTime || PlayerHasReviewedApp() || _activeCampaign->IsEvent()) return;
    const int index = _playerLevels->CurrentLevelIndex();
    if (NextLevelThatAsks(index - 1) == index + 1) _promptAppReview = true;
}

void AppReviewService::CheckToPromptAppReview() {
    if (!_promptAppReview || _activeCampaign->IsEvent() || !_gameStateService->IsOnMainHudAndNotInteracting(true))
        return;
    _promptAppReview = false;
    _salesTurn->NoteNews();
    logInfo("AppReviewService Prompting for app review");
    _panelService->Show(TollmarkPanelIds::POPUP_RATE_US);
}
