#pragma once
#include "analytics/api/AdParameters.h"

ENUM(AdServeStatusTypes, Started, Finished, Ended, Error, Opened, Clicked, Tapped, Loaded)

struct AdAnalyticEvent {
    using ServeStatus = AdServeStatusTypes;
    ServeStatus AdServeStatus{};
    struct AdParameters AdParameters;
};

// These two messages report an ad and its revenue to third-party services.
struct FirebaseAdEvent {
    std::string EventName;  // "ad_impression" or "ad_reward"
    AdInfo Ad;
};
struct AdjustAdRevenueEvent {
    AdInfo Ad;
};
