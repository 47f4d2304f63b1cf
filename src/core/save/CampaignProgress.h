#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class ConfigService;
class IPlayerDataService;
class ITimeService;

// Knows which level is being played, in the main campaign or in an event, and how far the player is. The first level
// has the index 0.
class CampaignProgress : public LivingObject {
public:
    // Enters a level. Returns whether it is entered for the first time.
    bool SetLevelId(const std::string& levelId, int levelIndex);
    void StartNextLevelData(const std::string& nextLevelId);
    void MarkCurrentLevelCompleted();

    std::string CurrentMainLevelId() const;  // the id of the active campaign's level; empty before the first one
    int CurrentLevelIndex() const { return _currentLevelIndex; }
    bool IsInLastLevel() const;  // whether this is the active campaign's last level
    // Returns the index of the main campaign's level, also during an event.
    int CurrentMainLevelIndex() const { return _currentMainLevelIndex; }
    const std::string& CurrentDisplayLevelName() const { return _currentDisplayLevelName; }
    DateTime LastMomentUntil(DateTime now) const;  // `now`, or the end of the level's event if that is earlier
    // Returns whether the level belongs to an event whose time is up, or will be within `soon`. Whoever sells or gives
    // something in a level has to check this when the player taps.
    bool IsEventOver(TimeSpan soon = {}) const;

    // These functions return how far the player is, for tables of rewards: the level's index or, in an event, the
    // number of buildings and gates opened there. Popups in which the player opens a building or gate use the
    // incremented one, which already counts what is opened.
    int CurrentRewardProgressionLevel() const;
    int CurrentRewardProgressionIncrementedLevel() const;
    int MainGameRewardProgressionLevel() const;  // -1 before there is a save

private:
    int _currentLevelIndex = 0, _currentMainLevelIndex = 0;
    int _openedOnEarlierLevels = 0;  // buildings and gates on the event's earlier levels
    std::string _currentDisplayLevelName;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
};
