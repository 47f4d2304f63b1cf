#pragma once
#include "engine/base/scope.h"

class IPlayerDataService;
class ITimeService;

// Keeps the minutes that the player has bought, in which the battle pass's dare diris come sooner.
class DareDiriReductionService : public Living {
public:
    DareDiriReductionService();

    void GainDareDiriReduction(float minutes);  // on top of those that are left

private:
    Inject<IPlayerDataService> _playerDataService;
    Inject<ITimeService> _timeService;
};
