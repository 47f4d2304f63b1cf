#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class CampaignProgress;
class IPlayerDataService;
class NewsScheduler;
class Preferences;
class UIPanelService;
struct LevelStartedEvent;

// Asks the player to rate the game in every third level, starting with level 6, until they have opened the store page.
class AppReviewService : public LivingObject {
public:
    // Preference that is set when the player opens the store page to rate the game.
    static constexpr const char* ReviewedKey = "_appReviewed";

    AppReviewService();
    bool PlayerHasReviewedApp() const;
    void NoteAsked();  // call this when the player has seen the rating popup
    // Returns the next level after `levelIndex` in which the player is asked for a rating. `levelIndex` is counted from
    // 0, the result from 1.
    static int NextLevelThatAsks(int levelIndex);

private:
    static constexpr int LEVEL_INTERVAL = 3, MIN_LEVEL_INDEX = 5;

    void OnLevelStarted(const LevelStartedEvent& level);
    void PromptAppReview();

    Inject<CampaignProgress> _campaignProgress;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<NewsScheduler> _newsScheduler;
    Inject<UIPanelService> _panelService;
    Inject<Preferences> _preferences;
};
