#pragma once
#include "core/time/TimeService.h"
#include "engine/base/task.h"

class Doorkeeper;
class PlayerDataService;

// Puts a clock right by which the player has played, when a late backend tells another time. What a level remembers,
// like the end of a race, could not follow: so the level begins anew as soon as the player is free, and by the right
// time, which takes nothing of what was left of their boosts.
class WrongClock : public Living {
public:
    WrongClock();

private:
    Task<> PutRight();

    Task<> _correction;
    Inject<TimeService> _timeService;
    Inject<PlayerDataService> _playerDataService;
    Inject<Doorkeeper> _doorkeeper;
};
