#pragma once
#include "outside/ads/AdRecords.h"

struct AdResult;

// Describes the advertisement that a report is about.
struct AdParameters {
    AdParameters() = default;
    AdParameters(AdType type, const AdInfo& ad);
    explicit AdParameters(const AdResult& ad);  // describes the video that has paid for a claim
    operator Json() const;

    std::string adType, adSourceID, adSourceName, networkSDK;
    int64_t adBarterSequence = 0;
    float loadTime = 0;  // seconds
    FIELDS(adType, adSourceID, adSourceName, networkSDK, adBarterSequence, loadTime)
};
