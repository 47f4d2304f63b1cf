#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"

class DeviceClock;

ENUM(ApiCallType, EntityProfileUpdate, PlayerDataUpdate, CharacterDataUpdate)

// Delays calls that the backend would refuse for coming too often, but never for long.
class PlayFabRateLimiter : public LivingObject {
public:
    PlayFabRateLimiter();
    ~PlayFabRateLimiter() override { end(); }

    bool RateLimiterEnabled = true;
    Task<> WaitPlayFabReadyAsync(ApiCallType callType);  // waits if calls come too often, and counts the call

private:
    struct Period;
    double NeededWait(ApiCallType callType, const Period& period) const;

    Inject<DeviceClock> _clock;
    std::vector<double> _apiCalls[3];  // by type: when calls were made, the oldest first, in the device's seconds
};
