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

// Applies the progress made since the level was last played, and shows the player what was earned.
class OfflineProgressService : public LivingObject {
public:
    OfflineProgressService();
    Task<> Settle(bool isFirst);  // isFirst: the player is new to this level, so there is nothing to replay

private:
    Task<> CatchUp(DateTime lastSeen, double secondsAway);
    void Tell(double secondsAway);

    Inject<IApplicationService> _applicationService;
    Inject<NewsScheduler> _newsScheduler;
    Inject<IPlayerDataService> _playerDataService;
    Inject<IncomeGeneratorFactory> _incomeGeneratorFactory;
    Inject<SystemUnlockingService> _systemUnlockingService;
    Inject<TimeService> _timeService;
    double _secondsUnderPage = 0;  // length of a pause during a purchase, for example; 0 once handled
};
