#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class CampaignProgress;
class IPlayerDataService;
class NewsScheduler;
class Preferences;
class UIPanelService;
struct LevelStartedEvent;

// Asks for a rating in every third level from the sixth on, until the player has gone to the store.
class AppReviewService : public LivingObject {
public:
    // This preference is set once the player has gone to the store.
    static constexpr const char* ReviewedKey = "_appReviewed";

    AppReviewService();
    bool PlayerHasReviewedApp() const;
    void NoteAsked();  // call this when the player has seen the question
    // Returns the next level after `levelIndex` in which the player is asked. The result counts from 1, but
    // `levelIndex` from 0.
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
