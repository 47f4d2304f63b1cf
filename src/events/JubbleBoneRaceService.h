#pragma once
#include "core/time/ITimeService.h"
#include "engine/scope.h"

// The race that lends the player a pet for some time. There is none yet.
class JubbleBoneRaceService : public Living {
public:
    DateTime GetPetExpireTime() const { return _timeService->Now(); }  // now while there is no pet

private:
    Inject<ITimeService> _timeService;
};
