#pragma once
#include <string>

#include "engine/base/task.h"

// Provides the IDs that identify the player to analytics services and advertisers.
class ITrackingIds {
public:
    std::string ExternalUserId;  // overrides AnalyticsUserId; set it before Initialise

    virtual Task<> Initialise(std::string environment) = 0;  // throws an Error if it fails
    virtual std::string AnalyticsUserId() const = 0;
    virtual std::string AdvertisingId() const = 0;  // throws an Error if the device has none

protected:
    ~ITrackingIds() = default;
};
