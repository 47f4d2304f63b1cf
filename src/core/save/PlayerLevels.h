#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class ConfigService;
class IPlayerDataService;
class ITimeService;

// Which level is being played, in the main campaign or in an event, and how far that is. Levels count from 0.
class PlayerLevels : public Living {
public:
    bool SetLevelId(const std::string& levelId, int levelIndex);  // whether it is entered for the first time
    void StartNextLevelData(const std::string& nextLevelId);
    void MarkCurrentLevelCompleted();

    std::string CurrentMainLevelId() const;  // of the active campaign; empty before the first level
    int CurrentLevelIndex() const { return _currentLevelIndex; }
    bool IsInLastLevel() const;                                           // of the active campaign
    int CurrentMainLevelIndex() const { return _currentMainLevelIndex; }  // of the main campaign
    const std::string& CurrentDisplayLevelName() const { return _currentDisplayLevelName; }
    DateTime LastMomentUntil(DateTime now) const;  // now, or the end of the level's event: nobody digs there after it
    // Whether the level belongs to an event whose time is up, or will be within `soon`. Whoever sells or gives
    // something there asks when the player taps.
    bool IsEventOver(TimeSpan soon = {}) const;

    // How far the player is, for tables of rewards: the level, or in an event all buildings and gates opened there.
    // Popups in which the player opens a building or gate use the incremented one, which already counts what is opened.
    int CurrentRewardProgressionLevel() const;
    int CurrentRewardProgressionIncrementedLevel() const;
    int MainGameRewardProgressionLevel() const;  // -1 before there is a save

private:
    int _currentLevelIndex = 0, _currentMainLevelIndex = 0;
    int _openedOnEarlierLevels = 0;  // of the event: buildings and gates
    std::string _currentDisplayLevelName;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
};
