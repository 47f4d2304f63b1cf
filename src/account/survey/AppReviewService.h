#pragma once
#include "engine/base/scope.h"

class ActiveCampaign;
class Doorkeeper;
class IPlayerDataService;
class PlayerLevels;
class Preferences;
class UIPanelService;
struct LevelStartedEvent;

// Asks for a rating in every third level from the sixth on, until the player has gone to the store.
class AppReviewService : public Living {
public:
    static constexpr const char* ReviewedKey = "_appReviewed";  // of the preferences

    AppReviewService();
    bool PlayerHasReviewedApp() const;
    void NoteAsked();                              // the player has seen it
    static int NextLevelThatAsks(int levelIndex);  // after that one; it is counted from 1

private:
    static constexpr int LEVEL_INTERVAL = 3, MIN_LEVEL_INDEX = 5;

    void OnLevelStarted(const LevelStartedEvent& level);
    void PromptAppReview();

    Inject<PlayerLevels> _playerLevels;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<Doorkeeper> _doorkeeper;
    Inject<UIPanelService> _panelService;
    Inject<Preferences> _preferences;
};
