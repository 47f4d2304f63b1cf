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
    DateTime LastMomentUntil(DateTime now) const;  // in which anybody can have dug there: events come to an end
    // Whether it is an event's level whose time is up, or will be so soon. Who sells or gives something there asks at
    // the tap.
    bool IsEventOver(TimeSpan soon = {}) const;

    // How far the player is, for tables of rewards: the level, or in an event all buildings and gates opened there.
    // What opens one is presented with the incremented one.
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
