#pragma once
#include <string>

#include "core/time/DateTime.h"
#include "engine/base/scope.h"

class ActiveCampaign;
class ConfigService;
class IPlayerDataService;
class ITimeService;

// Tracks the current level, in the main campaign or in an event, and the player's progress. Level indices start at 0.
class CampaignProgress : public LivingObject {
public:
    // Enters a level. Returns true if the player has not entered it before.
    bool SetLevelId(const std::string& levelId, int levelIndex);
    void StartNextLevelData(const std::string& nextLevelId);
    void MarkCurrentLevelCompleted();

    // Returns the id of the active campaign's current level. Empty before the first level.
    std::string CurrentMainLevelId() const;
    int CurrentLevelIndex() const { return _currentLevelIndex; }
    bool IsInLastLevel() const;  // whether the current level is the active campaign's last
    // Returns the index of the main campaign's current level, even during an event.
    int CurrentMainLevelIndex() const { return _currentMainLevelIndex; }
    const std::string& CurrentDisplayLevelName() const { return _currentDisplayLevelName; }
    DateTime LastMomentUntil(DateTime now) const;  // `now`, or the end of the level's event if that is earlier
    // Returns whether the level belongs to an event that has ended, or that ends within `soon`. Code that sells or
    // grants something in a level must check this when the player taps.
    bool IsEventOver(TimeSpan soon = {}) const;

    // These functions return the player's progress, which scales rewards. In the main campaign, it is the level's
    // index. In an event, it is the number of buildings and gates opened on this level, plus all those on earlier
    // levels. Use the incremented value to preview the reward of a building or gate before it is opened: in an event,
    // that building or gate is already counted.
    int CurrentRewardProgressionLevel() const;
    int CurrentRewardProgressionIncrementedLevel() const;
    int MainGameRewardProgressionLevel() const;  // always for the main campaign; -1 before its first level

private:
    int _currentLevelIndex = 0, _currentMainLevelIndex = 0;
    int _openedOnEarlierLevels = 0;  // buildings and gates on the event's earlier levels
    std::string _currentDisplayLevelName;
    Inject<IPlayerDataService> _playerDataService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<ConfigService> _configService;
    Inject<ITimeService> _timeService;
};
