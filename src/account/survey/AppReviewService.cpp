#include "account/survey/AppReviewService.h"

#include <algorithm>

#include "account/api/AccountPanelIds.h"
#include "core/config/ActiveCampaign.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/UISaveData.h"
#include "engine/base/log.h"
#include "engine/storage/preferences.h"
#include "level/api/MiningGameMessages.h"
#include "ui/NewsScheduler.h"
#include "ui/panels/UIPanelService.h"

AppReviewService::AppReviewService() { on(&AppReviewService::OnLevelStarted); }

bool AppReviewService::PlayerHasReviewedApp() const { return _preferences->getInt(ReviewedKey) > 0; }

int AppReviewService::NextLevelThatAsks(int levelIndex) {
    return (std::max(levelIndex + 1, MIN_LEVEL_INDEX) / LEVEL_INTERVAL + 1) * LEVEL_INTERVAL;
}

void AppReviewService::OnLevelStarted(const LevelStartedEvent& level) {
    if (_activeCampaign->IsEvent()) return;
    const int index = _campaignProgress->CurrentLevelIndex();
    UISaveData& seen = *_playerDataService->Section<UISaveData>();
    if (level.FirstTime && NextLevelThatAsks(index - 1) == index + 1) seen.Set(UISaveFlags::OwesReviewPrompt, true);
    if (seen.Has(UISaveFlags::OwesReviewPrompt))
        _newsScheduler->Bring("AppReview", callback(&AppReviewService::PromptAppReview));
}

void AppReviewService::NoteAsked() {
    _playerDataService->Section<UISaveData>()->Set(UISaveFlags::OwesReviewPrompt, false);
    publish(SaveGameEvent{.Source = "ReviewAskedFor"});
}

void AppReviewService::PromptAppReview() {
    if (PlayerHasReviewedApp() || _activeCampaign->IsEvent()) return;
    logInfo("AppReviewService Prompting for app review");
    _panelService->Show(TollmarkPanelIds::POPUP_RATE_US);
}
