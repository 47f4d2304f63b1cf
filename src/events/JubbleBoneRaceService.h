#pragma once
#include "core/time/ITimeService.h"
#include "engine/base/scope.h"
#include "events/api/IJubbleBoneRaceService.h"

// The race that lends the player a pet for some time. There is none yet.
class JubbleBoneRaceService : public Living, public IJubbleBoneRaceService {
public:
    DateTime GetPetExpireTime() const override { return _timeService->Now(); }

private:
    Inject<ITimeService> _timeService;
};
