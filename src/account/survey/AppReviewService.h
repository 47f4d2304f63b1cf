#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class GameStateService;
class ITimeService;
class PlayerLevels;
class Preferences;
class SalesTurn;
class UIPanelService;
struct LevelStartedEvent;

// Asks for a rating in every third level from the sixth on, once the player is idle, until they have gone to the store.
class AppReviewService : public Living {
public:
    static constexpr const char* ReviewedKey = "_appReviewed";  // of the preferences

    AppReviewService();
    bool PlayerHasReviewedApp() const;
    static int NextLevelThatAsks(int levelIndex);  // after that one; it is counted from 1

private:
    static constexpr int LEVEL_INTERVAL = 3, MIN_LEVEL_INDEX = 5;

    void OnLevelStarted(const LevelStartedEvent& level);
    void CheckToPromptAppReview();

    Inject<PlayerLevels> _playerLevels;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ITimeService> _timeService;
    Inject<GameStateService> _gameStateService;
    Inject<UIPanelService> _panelService;
    Inject<Preferences> _preferences;
    Inject<SalesTurn> _salesTurn;
    bool _promptAppReview = false;
};
