#pragma once
#include "core/time/TimeService.h"
#include "engine/base/task.h"

class NewsScheduler;
class PlayerDataService;

// Corrects the game's clock when a late backend tells another time. A running level cannot follow, as it remembers
// times such as the end of a race. So the level begins anew as soon as the player is free. Boosts lose no time by this.
class ClockCorrection : public LivingObject {
public:
    ClockCorrection();

private:
    Task<> PutRight();

    Task<> _correction;
    Inject<TimeService> _timeService;
    Inject<PlayerDataService> _playerDataService;
    Inject<NewsScheduler> _newsScheduler;
};
