#pragma once
#include "outside/ads/AdRecords.h"

struct AdResult;

// Analytics parameters that describe an ad.
struct AdParameters {
    AdParameters() = default;
    AdParameters(AdType type, const AdInfo& ad);
    explicit AdParameters(const AdResult& ad);  // for the result of a rewarded video
    operator Json() const;

    std::string adType, adSourceID, adSourceName, networkSDK;
    int64_t adBarterSequence = 0;
    float loadTime = 0;  // seconds
    FIELDS(adType, adSourceID, adSourceName, networkSDK, adBarterSequence, loadTime)
};
