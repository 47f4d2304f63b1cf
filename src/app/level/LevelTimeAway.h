#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class DateTime;
class IncomeGeneratorFactory;
class IPlayerDataService;
class PlayerLevels;
class SystemUnlockingService;
class TimeService;

// Settles the time since the level was last played, and shows the player what it has brought.
class LevelTimeAway : public Living {
public:
    Task<> Settle();
    void ShowEarnings();  // unless the boost's catch-up has shown them

private:
    Task<> CatchUp(DateTime lastSeen, double secondsAway);

    bool _hasCaughtUp = false;
    Inject<IPlayerDataService> _playerDataService;
    Inject<IncomeGeneratorFactory> _incomeGeneratorFactory;
    Inject<PlayerLevels> _playerLevels;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<TimeService> _timeService;
};
