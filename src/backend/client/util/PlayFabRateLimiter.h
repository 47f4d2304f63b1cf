#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"

class DeviceClock;

ENUM(ApiCallType, EntityProfileUpdate, PlayerDataUpdate, CharacterDataUpdate)

// Holds writes back where the backend would refuse them for coming too often, but never for long.
class PlayFabRateLimiter : public Living {
public:
    PlayFabRateLimiter();
    ~PlayFabRateLimiter() override { end(); }

    bool RateLimiterEnabled = true;
    Task<> WaitPlayFabReadyAsync(ApiCallType callType);  // and counts the call

private:
    struct Period;
    double NeededWait(ApiCallType callType, const Period& period) const;

    Inject<DeviceClock> _clock;
    std::vector<double> _apiCalls[3];  // for each type the seconds of the device's clock, the oldest first
};
