#pragma once
#include "engine/base/scope.h"
#include "engine/base/task.h"
#include "engine/data/fields.h"

class DeviceClock;

ENUM(ApiCallType, EntityProfileUpdate, PlayerDataUpdate, CharacterDataUpdate)

// Throttles calls to keep within the backend's rate limits. Each delay is capped at a few seconds, even if the limit is
// then exceeded.
class PlayFabRateLimiter : public LivingObject {
public:
    PlayFabRateLimiter();
    ~PlayFabRateLimiter() override { end(); }

    bool RateLimiterEnabled = true;
    Task<> WaitPlayFabReadyAsync(ApiCallType callType);  // waits if the limit is reached, then counts the call

private:
    struct Period;
    double NeededWait(ApiCallType callType, const Period& period) const;

    Inject<DeviceClock> _clock;
    std::vector<double> _apiCalls[3];  // the times of recent calls by type, oldest first, in DeviceClock seconds
};
