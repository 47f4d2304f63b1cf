#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"

class DateTime;
class IApplicationService;
class IncomeGeneratorFactory;
class IPlayerDataService;
class NewsScheduler;
class SystemUnlockingService;
class TimeService;

// Settles the time since the level was last played, and shows the player what it has brought.
class OfflineProgressService : public LivingObject {
public:
    OfflineProgressService();
    Task<> Settle(bool isFirst);  // isFirst: the player has not been in this level before, so nobody has worked there

private:
    Task<> CatchUp(DateTime lastSeen, double secondsAway);
    void Tell(double secondsAway);

    Inject<IApplicationService> _applicationService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<IPlayerDataService> _playerDataService;
    Inject<IncomeGeneratorFactory> _incomeGeneratorFactory;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<TimeService> _timeService;
    double _secondsUnderPage = 0;  // how long a page of the platform lay over the game; 0 once that is settled
};
