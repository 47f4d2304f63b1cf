#pragma once
#include "core/time/TimeService.h"
#include "engine/base/task.h"

class NewsScheduler;
class PlayerDataService;

// Corrects the game clock if the backend reports a clearly different time during a level. A running level cannot adapt,
// because its services remember dates such as the end of a race. So the level is reloaded as soon as the player is
// free. Active boosts lose no time.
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
